#include "UI/Child/ChildBringUpUI.h"

#include "Base/DateTime.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Child/ChildBornUI.h"
#include "UI/Child/ChildPayment.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/TextSysTips.h"

static constexpr int kSubjects = 10, kLeastSteps = 22, kSlowSteps = 6;
static constexpr int kMostSteps = 5 * kSubjects; // for what is not on the wheel
static constexpr float kStepSec = 0.065f;

static float angleOf(int subject) // of the hand
{
    return 36.f * float(subject) + 18;
}

void ChildBringUpCell::show(const Posterity_raiseXml::Cell& subject)
{
    ui.image("m_pImgIcon", subject.Icon);
    ui.click("m_pImgIcon", [exp = subject.EXP] {
        CSystemTip::showTid("posterity_youth_raise_content_tips", exp);
    });
    ui.text("m_pBmfTextNum", "family_exp_more", subject.EXP);
}

void ChildBringUpUI::bindController()
{
    ui.localise("m_pTextBringUpTitle", "m_pTextTurnFree", "m_pTextTurnDes1", "m_pTextTurnDes10");
    ui.click("m_pButtonTurn1", [this] { study(1); });
    ui.click("m_pButtonTurn10", [this] { study(10); });
    int place = 0;
    for (const auto* subject : Posterity_raiseXml::singleton().getDataArr()) {
        if (place == kSubjects) break;
        Node* holder = ui.find(Name<>(numbered("m_pFileNodeItem%d", place++)));
        auto cell = makeCell<ChildBringUpCell>();
        if (!holder || !cell) continue;
        cell->show(*subject);
        holder->addChild(cell);
    }
    ui.hide("Panel_1");
    listen(children().studied, [this](const ChildStudyResult& result) {
        if (result.child != data) return;
        m_result = result;
        if (!m_isTurning) showResult(); // the hand had given up
    });
}

void ChildBringUpUI::initData(const uint64_t&)
{
    const Node* room = ui.find(Name<>("m_pPanelContent"));
    Node* wheel = ui.find(Name<>("Panel_2"));
    if (room && wheel) { // smaller on a tablet
        const Rect place = room->getBoundingBox();
        wheel->setScale(std::min(1.f, place.h / wheel->getContentSize().h));
        wheel->setIgnoreAnchorForPosition(false);
        wheel->setPosition({place.x + place.w / 2, place.y + place.h / 2});
    }
    follow(*this, [this] {
        if (!m_isTurning) refreshUI();
    });
}

void ChildBringUpUI::refreshUI()
{
    const auto* child = children().getChild(data);
    if (!child) return;
    const int exp = child->expOfLevel();
    ui.image("m_pImgChild", child->icon());
    ui.text("m_pTextName", "family_child_name", child->calledName());
    ui.text("m_pTextLevel", own, child->level, child->maxLevel());
    ui.text("m_pTextProgressValue", own, int(child->experience), exp);
    ui.percent("m_pLoadingBarExp", child->experience, exp);
    const auto price = children().studyPrice(1);
    const bool isFree = children().hasFreeStudy(data);
    ui.text("m_pTextNum", own, ItemManager::singleton().getItemCount(price.item));
    ui.show("m_pTextTurnFree", isFree);
    for (const char* paid : {"m_pTextTurnDes1", "m_pRaiseIcon1_2", "m_pTextTurn1", "m_pTextTime"})
        ui.show(paid, !isFree);
    if (!isFree)
        ui.countdown(
            "m_pTextTime", "posterity_youth_raise_free_cd", kDaySec - SSTimer::getServerTime() % kDaySec, {});
    kStudyPayment.show(ui, "m_pTextTurn1", "m_pRaiseIcon1_2", price);
    kStudyPayment.show(ui, "m_pTextTurn10", "m_pRaiseIcon2_2", children().studyPrice(10));
    setEnableButton(child->isGrowing());
}

void ChildBringUpUI::setEnableButton(bool on)
{
    for (const char* button : {"m_pButtonTurn1", "m_pButtonTurn10"})
        ui.allow(button, on);
}

void ChildBringUpUI::study(int times)
{
    const auto start = [alive = Ref<ChildBringUpUI>(this), times] {
        if (!alive->isOpen()) return;
        alive->setEnableButton(false);
        alive->m_result.reset();
        alive->m_steps = 0;
        alive->m_isTurning = alive->m_request.begin();
        alive->turn(kStepSec);
        children().requestStudy(alive->data, times);
    };
    const bool isFree = times == 1 && children().hasFreeStudy(data);
    isFree ? start() : kStudyPayment.pay(children().studyPrice(times), start);
}

void ChildBringUpUI::turn(float seconds)
{
    Node* hand = ui.find(Name<>("m_pImageCursor"));
    if (!hand) return;
    if (!m_result && !m_request.isRunning()) { // no answer: he may try again
        m_isTurning = false;
        hand->setRotation(angleOf(m_subject = 0)); // nothing looks as if it had counted
        return refreshUI();
    }
    if (m_result && m_steps >= kMostSteps && (m_result->subject < 1 || m_result->subject > kSubjects))
        return showResult();
    const int goal = m_result ? m_result->subject - 1 : -1;
    const int left = (goal - m_subject + kSubjects) % kSubjects; // steps to the subject
    const bool slows = goal >= 0 && m_steps >= kLeastSteps && (left <= kSlowSteps || seconds > kStepSec);
    if (slows && !left) return showResult();
    if (slows) seconds *= 1.35f;
    m_subject = (m_subject + 1) % kSubjects;
    ++m_steps;
    hand->runAction(act::sequence(
        act::rotateTo(seconds, angleOf(m_subject)), act::call([this, seconds] { turn(seconds); })));
}

void ChildBringUpUI::showResult()
{
    m_isTurning = false;
    m_request.end();
    ui.text("BitmapFontLabel_1", "family_exp_gained", m_result->experience);
    if (Node* gained = ui.find(Name<>("Panel_1"))) popUp(*gained);
    constexpr int kLight = 1302;
    Node* subject = ui.find(Name<>(numbered("m_pFileNodeItem%d", m_subject)));
    if (auto* light = subject ? IEffect::createFromID(kLight, subject) : nullptr) {
        const Size size = subject->getChildren()[0]->getContentSize();
        light->setPosition({size.w / 2, size.h / 2});
    }
    refreshUI();
    const auto* child = children().getChild(data);
    if (child && !child->isGrowing()) return closeUI();
    tellLevel();
}

static bool isNews(const ChildStudyResult& result)
{
    const auto* child = children().getChild(result.child);
    return child && (!child->isGrowing() || result.newLevel > result.oldLevel);
}

static void guideFirstAdult()
{
    children().raiseForFirst("GUIDE_CHILD_ADULT", ChildDataManager::kSingle);
}

static void showNews(const ChildStudyResult& result)
{
    const auto* child = children().getChild(result.child);
    if (!child) return;
    if (child->isGrowing())
        return void(showUniqueDialog<ChildLevelUpUI>(std::make_shared<ChildStudyResult>(result)));
    showUniqueDialog<ChildShowYouthUI>(result.child);
    guideFirstAdult();
}

static void tellUnseen(const ChildStudyResult& result)
{
    const auto* child = children().getChild(result.child);
    if (!child) return;
    auto& tips = TextSysTips::singleton();
    if (!isNews(result)) return tips.show({"family_child_wiser", child->calledName(), result.experience});
    if (child->isGrowing()) return tips.show({"family_child_at_level", child->calledName(), result.newLevel});
    tips.show({"posterity_youth_raise_adult", child->calledName()});
    tellNews(News::Child, []() -> IUniqueDialog* { return guideFirstAdult(), nullptr; });
}

void ChildBringUpUI::tellLevel()
{
    const auto result = std::exchange(m_result, {});
    if (result && isNews(*result))
        showNews(*result);
    else if (result && m_isTurning)
        tellUnseen(*result);
}

static const Opener s_studied([](ScreenOpeners& open) { // the player has left before the answer
    open.listen(children().studied, [](const ChildStudyResult& result) {
        const auto* wheel = ChildBringUpUI::_getDialog();
        if (!wheel || wheel->child() != result.child) tellUnseen(result);
    });
});
