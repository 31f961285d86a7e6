#include "UI/Child/ChildBornUI.h"

#include "App/AudioManager.h"
#include "Config/Xml/Wife.h"
#include "Logic/Child/ChildDataManager.h"
#include "UI/Child/ChangeChildNameUI.h"
#include "UI/Child/ChildPayment.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/TextStyles.h"

static constexpr int kRays = 1300;

static const Opener s_born([](ScreenOpeners& open) {
    open.listen(children().childBorn, [](uint64_t child) {
        tellNews(News::Child, [child]() -> ChildBornUI* {
            if (!children().getChild(child)) return nullptr;
            auto* screen = showUniqueDialog<ChildBornUI>(child);
            children().raiseForFirst("GUIDE_CHILD_BORN", ChildDataManager::kGrowing);
            return screen;
        });
    });
});

static std::string titleOf(const ClientChildInfo& child)
{
    return child.title() ? tr(child.title()->Name) : "";
}

static void showPicture(Controls& ui, const std::string& picture)
{
    ui.effect("m_pBgNode", kRays);
    ui.image("m_pImgChild", picture);
    if (Node* figure = ui.find(Name<>("m_pImgChild"))) breathe(*figure);
}

void ChildBornUI::bindController()
{
    ui.localise("m_pTextPowerTitle");
    ui.click("m_pBtnChangeName", [this] { showUniqueDialog<ChangeChildNameUI>(data); });
    listen(children().renamed, [this](const CMSG_WIFE_CHILD_NAME_RETURN& m) {
        if (m.childId == data && !m.result) closeUI(); // its first name was free
    });
}

void ChildBornUI::initData(const uint64_t& id)
{
    constexpr int kLullaby = 458;
    const auto* child = children().getChild(id);
    if (!child) return;
    showPicture(ui, child->picture());
    const auto* mother = WifeXml::singleton().getHeadByKey(int(child->motherId));
    ui.text(
        "m_pTextTitle", "posterity_harem_birth", mother ? tr(mother->Name) : "",
        tr(child->gender() == 1 ? "posterity_harem_birth_male" : "posterity_harem_birth_female"));
    ui.text("m_pTextJazzTitle", "posterity_harem_birth_jazz");
    ui.text("m_pTextJazz", "posterity_harem_birth_jazz_name", titleOf(*child));
    if (TextHolder* title = ui.find(Name<TextHolder>("m_pTextJazz")))
        setTxtWhiteBackgroundQuality(*title, int(child->officeLevel));
    ui.text("m_pTextTalentTitle", "posterity_harem_birth_jazz_stunt");
    showTalent(ui, "m_pTextTalent", "m_pTextTalentNum", int(child->firstTalent));
    ui.text("m_pTextPowerNum", own, getFormatCount(children().getTalentPower(id, int(child->firstTalent))));
    ui.text("m_pTextBtntext1", "posterity_rename_btn");
    AudioManager::singleton().PlayEffect(kLullaby);
}

void ChildShowYouthUI::bindController()
{
    ui.localise("m_pTextPowerTitle");
    ui.click("m_pBtnChangeName", [this] { closeUI(); });
}

void ChildShowYouthUI::initData(const uint64_t& id)
{
    const auto* child = children().getChild(id);
    if (!child) return;
    showPicture(ui, child->picture());
    ui.text("m_pTextTitle", "posterity_youth_raise_adult", child->calledName());
    ui.text("m_pTextJazzTitle", "posterity_youth_raise_adult_stunt_1");
    showTalent(ui, "m_pTextJazz", "m_pTextJazzNum", int(child->firstTalent));
    ui.text("m_pTextTalentTitle", "posterity_youth_raise_adult_stunt_2");
    showTalent(ui, "m_pTextTalent", "m_pTextTalentNum", int(child->secondTalent));
    const int power = children().getTalentPower(id, int(child->firstTalent)) +
        children().getSecondTalentPower(int(child->secondTalent));
    ui.text("m_pTextPowerNum", own, getFormatCount(power));
    ui.text("m_pTextBtntext1", "ui_msg_btn_confirm");
}

void ChildLevelUpUI::bindController()
{
    ui.localise("m_pTxtTip0", "m_pTxtTip2", "m_pBtnOK");
    ui.click("m_pBtnOK", [this] { closeUI(); });
}

void ChildLevelUpUI::initData(const std::shared_ptr<const ChildStudyResult>& result)
{
    if (!result) return;
    const auto* child = children().getChild(result->child);
    if (child) ui.image("m_pImgChild", child->picture());
    ui.text("m_pBMLevel", own, result->newLevel);
    ui.text("m_pTxtOldLv", "posterity_youth_raise_lvup_lv1", result->oldLevel);
    ui.text("m_pTxtNewLv", "posterity_youth_raise_lvup_lv2", result->newLevel);
    showTalent(ui, "m_pTxtTip1", "m_pTxtOldSkill", result->oldTalent);
    showTalent(ui, "m_pTxtTip1", "m_pTxtNewSkill", result->newTalent);
    ui.text(
        "m_pTxtOldPower", own, getFormatCount(children().getTalentPower(result->child, result->oldTalent)));
    ui.text(
        "m_pTxtNewPower", own, getFormatCount(children().getTalentPower(result->child, result->newTalent)));
}
