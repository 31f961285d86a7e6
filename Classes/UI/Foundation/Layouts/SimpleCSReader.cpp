/*
 * Turns a layout into a tree of nodes, an index of them by name and a table of animations by key.
 * Read and ReadCopy begin with Clear and then fill this shared state, on which the lookups and
 * PlayAnimation work. Where a layout can't be read, a PlaceholderRoot may take its place, and
 * createMissing then makes controls as they are asked for. The timeline is tied to the root when
 * it is first needed.
 */
#include "UI/Foundation/Layouts/SimpleCSReader.h"

#include "App/AudioManager.h"
#include "Engine/App/View.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Widgets/TextField.h"
#include "UI/Foundation/Layouts/GameNodeReaders.h"
#include "UI/Foundation/Texts/TextStyles.h"

static constexpr int kPressSound = 6;

// when a touch begins; a listener that is there stays
static void playAt(Widget& widget, std::function<void()> play)
{
    // `find` comes through here at every lookup, so this check also keeps a button from getting a
    // new listener each time. Sounds of the layout are set during Read, before `find` can add the
    // press sound, and therefore win.
    if (widget.getTouchFunction()) return;
    widget.setTouchFunction([play = std::move(play)](Widget&, TouchKind kind) {
        if (kind == TouchKind::Began) play();
    });
}

void SimpleCSReader::addPressSound(Node& node)
{
    if (auto* button = dynamic_cast<Button*>(&node))
        playAt(*button, [] { AudioManager::singleton().PlayEffect(kPressSound); });
}

// A node that carries a sound gives it to the widget that holds it.
static void addSoundOfLayout(Node& node)
{
    const auto* property = dynamic_cast<LayoutProperty*>(node.getUserObject());
    auto* widget = dynamic_cast<Widget*>(node.getParent());
    if (!property || !property->hasSound || !widget) return;
    // Without a file, the tag of the node that carries the sound is the number of the effect.
    if (property->sound.empty())
        playAt(*widget, [id = node.getTag()] { AudioManager::singleton().PlayEffect(id); });
    else
        playAt(*widget, [file = property->sound] { AudioManager::singleton().PlayEffect(file); });
}

// Until a screen writes it, a text shows that of its own id, or nothing while values are missing. A field has a hint there.
static void showOwnText(Node& node)
{
    auto* holder = dynamic_cast<TextField*>(&node) ? nullptr : dynamic_cast<TextHolder*>(&node);
    // The underscore tells a text id from plain wording, which stays as the layout has it.
    if (!holder || holder->getLayoutText().find('_') == std::string::npos) return;
    const auto& texts = TextConfigManager::singleton();
    const TextInfo* text = texts.tryGetConfig(holder->getLayoutText());
    // An unknown id leaves a named control as it is. A nameless node, which no lookup can reach,
    // is filled through getConfig even then.
    if (text && text->text.find('{') != std::string::npos)
        holder->setText("");
    else if (text || node.getName().empty())
        applyText(*holder, *texts.getConfig(holder->getLayoutText()));
}

static void playByItself(const std::string&, Timeline& timeline) // of a nested layout
{
    // The first match ends the search: with both names present, the one that stands earlier in the
    // list plays.
    for (const auto& animation : timeline.getAnimations()) {
        if (animation.name != "autoplay" && animation.name != "autoplay_autoplay") continue;
        timeline.play(
            animation.name, animation.name == "autoplay" ? Timeline::Loop::Once : Timeline::Loop::Forever);
        return;
    }
}

Node* SimpleCSReader::Read(const std::string& file, Missing missing)
{
    GameNodeReaders::singleton();
    Clear();
    m_file = file;
    std::vector<Node*> sounding;
    m_root = loadLayout(
        file,
        {.node =
             [&](Node& node) {
                 addCtrl(&node);
                 showOwnText(node);
                 const auto* property = dynamic_cast<LayoutProperty*>(node.getUserObject());
                 if (property && property->hasSound) sounding.push_back(&node);
             },
         .nested = playByItself});
    for (Node* node : sounding) // they have their parents now
        addSoundOfLayout(*node);
    if (m_root) {
        takeTimeline(loadTimeline(file));
    } else if (
        placeholderMode().on && missing != Missing::GivesNull && !LayoutCache::singleton().isBroken(file)) {
        // A layout marked as broken gets no placeholder, so the caller still sees null for it.
        const Size view = View::singleton().getDesignSize();
        m_root = make<PlaceholderRoot>(missing == Missing::IsEmptyScreen ? view : Size{700, 0});
        addCtrl(m_root.get());
    }
    return m_root.get();
}

Node* SimpleCSReader::ReadCopy(const SimpleCSReader& from, const Node* model)
{
    Clear();
    m_file = from.m_file + ":" + (model ? model->getName() : "");
    // The copy needs a PlaceholderRoot of its own, since createMissing gives null for any other
    // kind of root.
    if (model && model->getChildren().empty() && dynamic_cast<PlaceholderRoot*>(from.m_root.get()))
        m_root = make<PlaceholderRoot>(model->getContentSize()); // a placeholder knows no nesting
    else if (model)
        m_root = model->clone();
    if (!m_root) return nullptr;
    m_root->setVisible(true); // models are often hidden
    initFrom(m_root.get());
    // A copied panel gets no timeline, because that drives the whole layout; PlayAnimation then
    // does nothing.
    if (from.m_timeline && model == from.m_root.get()) { // the whole layout
        m_timeline = static_cast<Timeline*>(from.m_timeline->clone().get());
        m_animations = from.m_animations;
    }
    return m_root.get();
}

void SimpleCSReader::Clear()
{
    m_index.clear();
    m_animations.clear();
    // The callback may hold `this`, as PlayAnimation does to go on with a second animation. Others
    // may keep the timeline alive after the reader has let go of it, so the callback is taken away
    // first. The destructor relies on this, too.
    if (m_timeline) m_timeline->setLastFrameCallback({});
    m_timeline = {};
    m_root = {};
}

Node* SimpleCSReader::FindController(std::string_view name) const
{
    const auto found = m_index.find(std::string(name));
    return found == m_index.end() ? nullptr : found->second.get();
}

void SimpleCSReader::addCtrl(Node* control)
{
    if (control && !control->getName().empty()) m_index[control->getName()] = control;
}

void SimpleCSReader::initFrom(Node* control)
{
    addCtrl(control);
    for (const auto& child : control->getChildren())
        initFrom(child.get());
}

void SimpleCSReader::forget(const Node* control)
{
    const auto found = m_index.find(control->getName());
    // Another control of the same name may have taken the entry over since; that one stays.
    if (found != m_index.end() && found->second == control) m_index.erase(found);
}

Node* SimpleCSReader::createMissing(const char* name, Ref<Node> (*create)(std::string_view))
{
    auto* root = dynamic_cast<PlaceholderRoot*>(m_root.get());
    const auto& mode = placeholderMode();
    if (!root || !mode.controls || mode.without.count(name)) return nullptr;
    Node* control = root->addControl(m_file, name, create(name));
    // Once in the index, it is found like a designed control, and the next lookup doesn't make a
    // second one.
    m_index[name] = control;
    return control;
}

void SimpleCSReader::reportKind(const char* name, const Node& node) const
{
    layoutProblems().push_back(m_file + ": " + name + " is a " + node.kind() + ", asked for as another kind");
}

void SimpleCSReader::reserve(Node* control, Size size)
{
    auto* root = dynamic_cast<PlaceholderRoot*>(m_root.get());
    if (root && control) root->reserve(*control, size);
}

void SimpleCSReader::takeTimeline(Ref<Timeline> timeline)
{
    m_timeline = std::move(timeline);
    if (!m_timeline) return;
    for (const auto& animation : m_timeline->getAnimations()) {
        const std::string& name = animation.name;
        // "open_idle" has its underscore at 4, which gives the key "open" and the suffix "idle".
        const size_t end = name.find('_', 0);
        // "open_ui" and "close_ui" are keys of their own.
        if (name == "open_ui" || name == "close_ui" || end == name.npos) {
            m_animations[name] = "";
            continue;
        }
        const size_t next = name.find('_', end + 1);
        m_animations[name.substr(0, end)] = name.substr(end + 1, next == name.npos ? next : next - end - 1);
    }
    PlayAnimation("autoplay");
}

Timeline* SimpleCSReader::getTimeline()
{
    // A timeline without a target isn't running on a node yet. The check keeps later calls from
    // starting it again.
    if (m_timeline && m_root && !m_timeline->getTarget()) m_root->runAction(m_timeline);
    return m_timeline.get();
}

bool SimpleCSReader::isLoop(const std::string& key) const
{
    // Follows the suffixes from key to key. With "open_idle" and "idle_idle" the way is open,
    // idle, idle: the second idle is already in the set, so it loops. A suffix that is no key ends
    // the way, and the answer is false.
    std::set<std::string> visited;
    for (auto at = m_animations.find(key); at != m_animations.end(); at = m_animations.find(at->second))
        if (!visited.insert(at->first).second) return true;
    return false;
}

void SimpleCSReader::PlayAnimation(const std::string& key, std::function<void()> atLastFrame, float speed)
{
    const auto found = m_animations.find(key);
    // Here atLastFrame is dropped without being called. Who depends on it has to ask
    // IsAnimationInfoExists first.
    if (found == m_animations.end() || !getTimeline()) return;
    const std::string& suffix = found->second;
    auto loop = Timeline::Loop::Once;
    if (suffix == key) loop = Timeline::Loop::Forever;
    // With "open_idle" and "idle_idle", the key "open" plays "open_idle", and its last frame calls
    // PlayAnimation("idle"), which loops. The caller's atLastFrame is handed on to that second
    // call and doesn't run at the end of "open_idle".
    if (suffix != key && m_animations.count(suffix)) {
        loop = Timeline::Loop::Forever; // until the other one takes over
        atLastFrame = [this, suffix, atLastFrame, speed] { PlayAnimation(suffix, atLastFrame, speed); };
    }
    m_timeline->setSpeed(speed);
    m_timeline->setLastFrameCallback(std::move(atLastFrame));
    m_timeline->play(suffix.empty() ? key : key + '_' + suffix, loop);
}
