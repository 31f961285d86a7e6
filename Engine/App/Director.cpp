#include "Engine/App/Director.h"

#include "Engine/App/FrameStatistics.h"
#include "Engine/App/MainThread.h"
#include "Engine/App/Scheduler.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Action.h"
#include "Engine/Scene/Scene.h"

#include <algorithm>

// What nodes need at their end must be older than the director, which ends the scene.
Director::Director()
{
    Files::singleton();
    KeyValueStore::singleton();
    View::singleton();
    EventDispatcher::singleton();
    Scheduler::singleton();
    ActionManager::singleton();
    TextureCache::singleton();
    SheetCache::singleton();
    Renderer::singleton();
}

Director::~Director()
{
    if (m_scene) m_scene->exit(Node::Removal::ForGood);
    m_toLayOut.clear();
    m_scene = {};
    m_statistics = {};
    ReleasePool::drain();
    MainThread::clear();
}

void Director::runScene(Ref<Scene> scene)
{
    if (m_scene) {
        m_scene->exit(Node::Removal::ForGood);
        m_scene->cleanUp();
        ReleasePool::keep(m_scene);
    }
    m_scene = std::move(scene);
    if (m_scene) m_scene->enter();
    if (m_statistics) setShowingStatistics(true);
    m_redraw = true;
}

void Director::setShowingStatistics(bool show)
{
    if (m_statistics) m_statistics->removeFromParent();
    m_statistics = show ? make<FrameStatistics>() : Ref<FrameStatistics>();
    if (m_statistics && m_scene) m_scene->addChild(m_statistics);
}

void Director::layOutBeforeDrawing(Node& node)
{
    if (std::find(m_toLayOut.begin(), m_toLayOut.end(), &node) == m_toLayOut.end())
        m_toLayOut.push_back(&node);
}

void Director::layOut()
{
    // A pass may ask for another one; the limit stops two nodes that upset each other.
    for (int pass = 0; pass < 8 && !m_toLayOut.empty(); ++pass)
        for (const auto& node : std::exchange(m_toLayOut, {}))
            node->layOut();
    m_toLayOut.clear();
}

bool Director::frame(float seconds, float pauseGapSec)
{
    m_pauseGap = pauseGapSec;
    if (pauseGapSec != 0) seconds = 0;
    Scheduler::singleton().beginFrame();
    MainThread::run();
    if (!m_paused) {
        auto& scheduler = Scheduler::singleton();
        ActionManager::singleton().update(seconds, pauseGapSec, scheduler.getTimeScale());
        scheduler.update(seconds);
    }
    layOut();
    const bool isChanged = Node::takeChanged(), draws = std::exchange(m_redraw, false) || isChanged;
    if (draws && m_scene) Renderer::singleton().draw(*m_scene);
    ReleasePool::drain();
    TextureCache::singleton().endFrame();
    KeyValueStore::singleton().save();
    m_pauseGap = 0;
    return draws;
}
