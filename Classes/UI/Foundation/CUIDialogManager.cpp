#include "UI/Foundation/CUIDialogManager.h"

#include "Engine/App/View.h"
#include "Engine/Core/Log.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/UIManager.h"

static std::map<std::string, CUIDialogManager*>& boxes()
{
    static std::map<std::string, CUIDialogManager*> all;
    return all;
}

CUIDialogManager::~CUIDialogManager()
{
    removeRoot();
    std::erase_if(boxes(), [this](const auto& entry) { return entry.second == this; });
}

CUIDialogManager* CUIDialogManager::getUIByName(const std::string& name)
{
    return lookUp(boxes(), name, nullptr);
}

std::string CUIDialogManager::getUIName() const
{
    return nameOfLayout(getUIFilePath());
}

bool CUIDialogManager::showUI()
{
    removeRoot(); // of the last showing, which may still play its closing effect
    m_root = ui.reader.Read(getUIFilePath(), SimpleCSReader::Missing::IsEmptyScreen);
    auto* root = dynamic_cast<Widget*>(m_root.get());
    if (!root) {
        logLine("ui:%s fail", getUIFilePath());
        removeRoot();
        return false;
    }
    boxes()[getUIName()] = this;
    root->setAnchorPoint({0, 0});
    root->setPosition({0, 0});
    root->setContentSize(View::singleton().getDesignSize());
    root->layOutChildren();
    repeatBackground(ui.reader);
    root->setTouchEnabled(!info.touchTransparent);
    if (ui.reader.FindWidget("touchclose")) ui.click("touchclose", [this] { closeUI(); });
    ui.click("m_pBtnClose", [this] { closeUI(); });
    showHelpOnTap(ui);
    ui.bound();
    bindController();
    UIManager::singleton().addGameUI(root, levelAboveOthers(info));
    closeByBackKey(
        *root, [this] { return info.autoClosable && m_root; }, [this] { closeUI(); });
    // Whoever empties the scene ends the box, too.
    root->setOnExitCallback([this] {
        if (m_root && m_root->isLeavingForGood()) m_root = {};
    });
    initControls();
    ui.reader.PlayAnimation("open_ui");
    return true;
}

void CUIDialogManager::setUILevel(int level)
{
    if (m_root) m_root->setLocalZOrder(level);
}

void CUIDialogManager::close(bool direct)
{
    if (!m_root) return;
    const Ref<Node> root = std::exchange(m_root, {});
    onClose(); // may show it again
    if (m_root) return root->removeFromParent();
    if (direct || !ui.reader.IsAnimationInfoExists("close_ui")) return removeRoot();
    ui.reader.PlayAnimation("close_ui", [this] { removeRoot(); });
}

void CUIDialogManager::removeRoot()
{
    m_root = {};
    if (const Ref<Node> root = ui.reader.FindRoot()) {
        ReleasePool::keep(root); // this may run in a handler of its own
        root->removeFromParent();
        ui.reader.Clear(); // a closed box holds no pictures
    }
}
