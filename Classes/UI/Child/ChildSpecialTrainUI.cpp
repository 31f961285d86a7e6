/*
 * Trains a grown-up child's second talent, one lesson or ten at a time. A tap goes through the
 * payment to the server; the talents found wait in the child's trainingCandidates, and the
 * `trained` signal opens the result window over them. There the player takes one or gives them up,
 * and the window closes when childChanged shows the candidates gone. Until then the training
 * screen brings them up again instead of starting new lessons; only the result window's own button
 * trains past them.
 */
#include "UI/Child/ChildSpecialTrainUI.h"

#include "Config/Buff.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Child/ChildPayment.h"
#include "UI/Foundation/Follow.h"

static int valueOf(int buff) // to compare by; 0: nothing
{
    const auto* known = CBuffEffect::singleton().getBuffEffectData(buff);
    return known ? known->ValueShow : 0;
}

// Two unknown codes count as the same kind, 0.
static int kindOf(int buff)
{
    const auto* known = CBuffEffect::singleton().getBuffEffectData(buff);
    return known ? known->Type : 0;
}

// The screen

void ChildSpecialTrainUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTrainOne", "m_pTextTrainTen", "m_pTextNow");
    // If talents still wait, the tap only brings them up and nothing is paid.
    ui.click("m_pBtnTrainOne", [this] { showFound() ? void() : train(1); });
    ui.click("m_pBtnTrainTen", [this] { showFound() ? void() : train(10); });
    ui.click("m_pBtnHelp", [this] { showUniqueDialog<ChildSpecialTrainPreview>(data); });
    listen(children().trained, [this](uint64_t child) {
        if (child == data) showUniqueDialog<ChildSpecialTrainResultUI>(child);
    });
}

void ChildSpecialTrainUI::initControls()
{
    constexpr float kAround = 710;                    // what stands above and below the child
    // With a screen 1280 high and a picture of 600 the scale is (1280 - 710) / 600 = 0.95. It is
    // kept between 0.5 and 1.5 however odd the screen.
    if (Node* child = ui.find(Name<>("m_pImgChild"))) // as large as there is room
        child->setScale(std::clamp((getContentSize().h - kAround) / child->getContentSize().h, 0.5f, 1.5f));
}

void ChildSpecialTrainUI::initData(const uint64_t&)
{
    follow(*this, [this] { updateUI(); });
    // Talents left over from an earlier visit come up as soon as the screen opens.
    showFound();
}

// True only if talents waited and their window was opened; the callers take false as leave to
// train.
bool ChildSpecialTrainUI::showFound()
{
    const auto* child = children().getChild(data);
    return child && !child->trainingCandidates.empty() && showUniqueDialog<ChildSpecialTrainResultUI>(data);
}

void ChildSpecialTrainUI::updateUI()
{
    const auto* child = children().getChild(data);
    if (!child) return;
    const int talent = int(child->secondTalent);
    ui.image("m_pImgChild", child->picture());
    ui.text("m_pTextName", "family_child_name", child->calledName());
    ui.show("m_pImgSpecSkill2", talent);
    ui.image("m_pImgSpecSkill2", children().getSpecialTrain2BuffIcon(talent));
    showTalent(ui, "m_pTextTrainEffectDes", "m_pTextTrainEffectNum", talent);
    const auto one = children().trainingPrice(1), ten = children().trainingPrice(10);
    if (const auto* item = ItemConfig::singleton().getItemInofByID(one.item))
        ui.image("m_pImgTrainItem", item->IconFile);
    kTrainingPayment.show(ui, "m_pTextTrainOneNum", "m_pImgTrainItemOne", one);
    kTrainingPayment.show(ui, "m_pTextTrainTenNum", "m_pImgTrainItemTen", ten);
    ui.text("m_pTextTrainItemNum", own, ItemManager::singleton().getItemCount(one.item));
}

// The payment may ask first, so the answer can come after this screen has closed or turned to
// another child. That is why the function holds copies and looks the screen up again before it
// sends the request.
void ChildSpecialTrainUI::train(int times)
{
    kTrainingPayment.pay(children().trainingPrice(times), [child = data, times] {
        const auto* screen = _getDialog();
        if (screen && screen->data == child) children().requestExercise(child, times);
    });
}

// What it may bring

void ChildTalentRow::show(int buff, int row)
{
    // Every other row has a background, starting with the first.
    ui.show("m_pImage_bg", row % 2 == 0);
    ui.image("m_pImgEffectIcon", children().getSpecialTrain2BuffIcon(buff));
    showTalent(ui, "m_pTextResultBuffName", "m_pTextResultNum", buff);
}

void ChildSpecialTrainPreview::initData(const uint64_t& child)
{
    m_talents.fill<ChildTalentRow>(children().getChildTrainBuffPreview(child));
}

// What it brought

void ChildSpecialTrainResultInfoCellUI::show(int buff, int present)
{
    m_buff = buff;
    const auto* known = CBuffEffect::singleton().getBuffEffectData(buff);
    ui.image("m_pImgEffectIcon", children().getSpecialTrain2BuffIcon(buff));
    showTalent(ui, "m_pTextResultBuffName", "m_pTextResultNum", buff);
    // Only the values are compared, not the kinds: 120 beside 100 is better even if it is a
    // different talent.
    const int more = valueOf(buff) - valueOf(present);
    // Writes over the value showTalent() has just put into the same control, so it has to come
    // after it.
    ui.text(
        "m_pTextResultNum",
        more > 0       ? "posterity_train_better"
            : more < 0 ? "posterity_train_worse"
                       : "posterity_train_equal",
        known ? known->getExactValueString() : "");
    setSelected(false);
}

void ChildSpecialTrainResultUI::bindController()
{
    ui.localise("m_pTextNowTitle", "m_pTextAfterTitle", "m_pTextOk", "m_pBtnGiveUp");
    ui.click("m_pBtnOk", [this] { replace(); });
    // Repeats the size of the last training: fewer than two rows mean one lesson, more mean ten.
    // It calls train() directly, since the buttons of the screen would stop at the talents that
    // still wait here.
    ui.click("m_pBtnContinue", [this] { // these are given up when the new ones come
        if (auto* training = ChildSpecialTrainUI::_getDialog())
            training->train(m_talents.size() < 2 ? 1 : 10);
    });
    // Closing the window gives nothing up: a careless tap would throw ten paid lessons away.
    ui.click("m_pBtnGiveUp", [this] {
        // The choice is dropped before the request. Otherwise the handler below could find it
        // equal to the child's talent and open the success window.
        select(nullptr);
        children().requestExerciseResultCancel(data);
    });
    // While candidates remain, a change of this child alters nothing here, but one with id 0 draws
    // the rows anew. Once they are gone, a choice that equals the child's second talent is taken
    // as learned and gets its window.
    listen(children().childChanged, [this](uint64_t id) {
        const auto* child = children().getChild(data);
        if ((id && id != data) || !child) return;
        if (!child->trainingCandidates.empty()) return id ? void() : showAgain();
        if (m_selected && m_selected == int(child->secondTalent))
            showUniqueDialog<ChildSpecialTrainSucPop>(data);
        closeUI();
    });
}

// showAgain() runs this a second time, so the old rows, the present talent's cell and the choice
// are cleared first.
void ChildSpecialTrainResultUI::initData(const uint64_t& id)
{
    m_selected = 0;
    m_talents.clear();
    const auto* child = children().getChild(id);
    Node* now = ui.find(Name<>("m_pPanelCurBuff"));
    if (!child || !now) return;
    const int present = int(child->secondTalent);
    now->removeAllChildren();
    if (auto cell = makeCell<ChildSpecialTrainResultInfoCellUI>()) {
        cell->show(present, present);
        now->addChild(cell);
    }
    // Rows are added in the order of trainingCandidates, and choose() finds a row by that place. A
    // tap hands over the row itself, because two rows may hold the same talent.
    for (const uint32_t buff : child->trainingCandidates)
        if (auto* cell = m_talents.add<ChildSpecialTrainResultInfoCellUI>(int(buff), present))
            cell->setClickFunction([this, cell](Widget&) { select(cell); });
    const bool isOne = child->trainingCandidates.size() < 2;
    ui.text("m_pTextTitle", isOne ? "posterity_train_title_1" : "posterity_train_title_10");
    ui.text("m_pTextContinue", isOne ? "posterity_train_again_1" : "posterity_train_again_10");
    kTrainingPayment.show(
        ui, "m_pTextTrainOneNum", "m_pImgTrainItemOne", children().trainingPrice(isOne ? 1 : 10));
    selecctBetterBuffStrategy(present);
}

// More of the same comes first, then more of anything.
void ChildSpecialTrainResultUI::selecctBetterBuffStrategy(int present)
{
    int best = 0;
    // Pairs compare the kind first. If the present talent is of kind 3 worth 100, a find of kind 3
    // worth 120 beats one of kind 5 worth 180. Finds not above 100 do not count, and of equals the
    // first stays.
    const auto worth = [&](int buff) { return std::pair(kindOf(buff) == kindOf(present), valueOf(buff)); };
    for (const uint32_t buff : children().getChild(data)->trainingCandidates)
        if (valueOf(int(buff)) > valueOf(present) && (!best || worth(int(buff)) > worth(best)))
            best = int(buff);
    // If nothing is better this is 0: no row is marked, and the button stays blocked until the
    // player picks one himself.
    choose(best);
}

// After a lost line his choice stands: who taps "Learn this" once more must not learn something else.
void ChildSpecialTrainResultUI::showAgain()
{
    // initData() resets m_selected and makes its own pick, so the choice is saved first. If it is
    // no longer among the candidates, the new pick stands.
    const int chosen = m_selected;
    initData(data);
    if (std::ranges::count(children().getChild(data)->trainingCandidates, uint32_t(chosen))) choose(chosen);
}

// A buff other than 0 must be among the candidates, for its place there is used as the row's
// index. If it occurs twice, the first row is taken.
void ChildSpecialTrainResultUI::choose(int buff)
{
    const auto& found = children().getChild(data)->trainingCandidates;
    const auto place = std::ranges::find(found, uint32_t(buff)) - found.begin();
    ListView* list = m_talents.view();
    if (!buff || !list) return select(nullptr);
    select(dynamic_cast<ChildSpecialTrainResultInfoCellUI*>(list->getItems()[size_t(place)]));
    // A single row needs no scrolling, and the division below would be by 0. The fourth of ten
    // rows gives 3 * 100 / 9, about 33 percent.
    if (found.size() < 2) return;
    list->forceLayout();
    list->scrollToPercentY(float(place) * 100 / float(found.size() - 1));
}

// Rows are compared by pointer and not by talent, so of two alike only one is marked.
void ChildSpecialTrainResultUI::select(const ChildSpecialTrainResultInfoCellUI* row)
{
    m_selected = row ? row->getBuffID() : 0;
    ui.allow("m_pBtnOk", m_selected);
    if (ListView* list = m_talents.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<ChildSpecialTrainResultInfoCellUI*>(item))
                cell->setSelected(cell == row);
}

// Changes nothing by itself: the window stays until childChanged reports the outcome.
void ChildSpecialTrainResultUI::replace()
{
    const auto* child = children().getChild(data);
    if (!child || !m_selected) return;
    if (m_selected == int(child->secondTalent)) // nothing to replace: the others are given up
        return children().requestExerciseResultCancel(data);
    children().requestReplaceAttribute(data, m_selected);
}

void ChildSpecialTrainSucPop::initData(const uint64_t& id)
{
    const auto* child = children().getChild(id);
    const int talent = child ? int(child->secondTalent) : 0;
    ui.image("m_pImgTrianBuffImg", children().getSpecialTrain2BuffIcon(talent));
    showTalent(ui, "m_pTextTrainBuffName", "m_pTextTranBuffNum", talent);
    ui.text("m_pTextPowerNum", own, getFormatCount(children().getSecondTalentPower(talent)));
}
