#include "UI/Wife/WifeHuntUI.h"

#include "Base/DateTime.h"
#include "Config/Xml/Wife.h"
#include "Logic/CGameLogic.h"
#include "Logic/CSpineModel.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Wife/WifeClothUI.h"
#include "UI/Wife/WifePlayHuntUI.h"

void WifeHuntUI::bindController()
{
    ui.localise("m_pTextWifeTitle", "m_pTextRank", "m_pTextHunt", "m_pTextTip");
    ui.click("m_pBtnRank", [] { showUniqueDialog<WifeHuntRankUI>(); });
    ui.click("m_pBtnPlayHunt", [this] { onClickBtnPlayHunt(); });
    ui.click("m_pBtnLeft", [this] { setWifeInfo(m_page - 1); });
    ui.click("m_pBtnRight", [this] { setWifeInfo(m_page + 1); });
}

void WifeHuntUI::initControls()
{
    for (const auto* row : WifeXml::singleton().getDataArr())
        if (wives().getWifeInfoByID(row->ID)) m_wives.push_back(row->ID);
    ui.show("m_pPanelTip", m_wives.empty());
    setWifeInfo(0);
    follow(*this, [this] { updateHuntTip(); });
    listen(CTutorialManager::singleton().ended, [this] { setWifeInfo(m_page); });
}

void WifeHuntUI::onKeyBackImplement()
{
    if (m_game) return m_game->leave();
    closeUI();
}

void WifeHuntUI::setWifeInfo(size_t page)
{
    if (page < m_wives.size()) m_page = page;
    const int wife = getWifeId();
    ui.show("m_pBtnLeft", m_page > 0);
    ui.show("m_pBtnRight", m_page + 1 < m_wives.size());
    ui.show("m_pPanelBuffBg", wife);
    ui.show("m_pImgShadow", wife);
    ui.hide("m_pNodeDialog");
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    Node* holder = ui.find(Name<>("m_pNodeWife"));
    if (!row || !holder) return;
    ui.text("m_pTextBuffDes", own, tr(row->Name));
    ui.text("m_pTextBuffNum", own, wives().getHuntBonus(wife));
    holder->removeAllChildren();
    if (CGameLogic::singleton().isInTutorial()) return; // another one speaks there
    Ref<Node> figure;
    if (!row->Spine.empty() && !row->Spine_atlas.empty())
        figure = CSpineModel::createModel(row->Spine[0], row->Spine_atlas[0]);
    if (!figure) {
        constexpr float kTallest = 600, kAround = 620; // what stands above and below her
        constexpr float kBonus = 420;                  // it and the bubble, from above
        const float side = std::min(kTallest, getContentSize().h - kAround);
        figure = makeFigure(pictureInSuit(row->Wife_Body, wives().getSuitIDByWifeID(wife)), side);
        if (Node* bubble = ui.find(Name<>("m_pNodeDialog")))
            bubble->setPosition(
                {bubble->getPosition().x,
                 std::min(holder->getPosition().y + side * 0.98f, getContentSize().h - kBonus)});
    }
    holder->addChild(figure);
    say(ui, row->Shoot_Welcome);
    if (Node* bubble = ui.find(Name<>("m_pNodeDialog"))) // it stays as long as she does
        bubble->stopAllActions(), bubble->setScale(1);
}

void WifeHuntUI::updateHuntTip()
{
    const int left = wives().getHuntLeftCount();
    ui.show("m_pImgHuntRed", left > 0);
    ui.text("m_pTextNum", own, left);
    ui.allow("m_pBtnPlayHunt", left > 0);
    const bool isTired = left <= 0 && getWifeId();
    ui.show("m_pPanelTime", isTired && !m_game);
    if (isTired)
        ui.countdown("m_pTextTime", "wife_refresh_time", kDaySec - SSTimer::getServerTime() % kDaySec, {});
}

void WifeHuntUI::onClickBtnPlayHunt()
{
    wives().requestHunting(getWifeId());
}

bool WifeHuntUI::play(int wife)
{
    if (m_game) return false;
    setWifeInfo(size_t(std::ranges::find(m_wives, wife) - m_wives.begin()));
    enterHuntView();
    return m_game.get();
}

void WifeHuntUI::enterHuntView()
{
    Node* holder = ui.find(Name<>("m_pPlanePlayGame"));
    const Ref<SmallGame> game = m_game ? Ref<SmallGame>() : makeCell<WifePlayHuntUI>();
    if (!holder || !game) return;
    game->setContentSize(holder->getContentSize());
    holder->addChild(game);
    m_game = game;
    listen(game->closed, [this] {
        const Ref<SmallGame> played = m_game;
        if (!played) return;
        played->removeFromParent();
        ui.show("m_pNodeWife", true);
        ui.show("m_pImgShadow", true);
        const auto* row = WifeXml::singleton().getHeadByKey(getWifeId());
        if (const int favour = played->getReward().favour; favour > 0)
            showImpressionAdd(ui, favour, row ? tr(row->Name) : "");
        showGameGifts(*played);
        callAfterReward(*this, *played, [this] {
            m_game = {};
            setVisibleButton(true);
        });
    });
    setVisibleButton(false);
    game->start(getWifeId());
}

void WifeHuntUI::setVisibleButton(bool visible)
{
    for (const char* name : {"m_pPanelAllWidget", "m_pNodeWife", "m_pImgShadow", "m_pBtnClose"})
        ui.show(name, visible);
    updateHuntTip();
}

// The ranking

void WifeHuntRankUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pNullRankTip", "m_pTextReward");
    ui.click("m_pBtnReward", [] { showUniqueDialog<WifeHuntRewardUI>(); });
    listen(CRankManager::singleton().rankCame, [this](const SRankList& list) {
        if (list.type == kRankHunt) showList(list);
    });
}

void WifeHuntRankUI::initData(const NoData&)
{
    ui.hide("m_pNullRankTip", "m_pPanelRank");
    const int64_t left = wives().getHuntLeftTime();
    ui.show("m_pTextDes", left > 0);
    if (left > 0) ui.countdown("m_pTextDes", "wife_game_hunt_29", left, [this] { closeUI(); });
    askServer(*this, [this] {
        CRankManager::singleton().requestRank(kRankHunt);
        ui.await<CMSG_RANK_INFO_RETURN>("m_pPanelList");
    });
}

void WifeHuntRankUI::showList(const SRankList& list)
{
    constexpr int kCounted = 20;
    std::vector<std::pair<int, SRankRow>> rows;
    for (const SRankRow& row : list.rows)
        rows.emplace_back(list.type, row);
    ui.show("m_pNullRankTip", rows.empty());
    ui.show("m_pPanelRank", !rows.empty());
    ui.text("m_pTextMyscore", own, getFormatCount(std::max<int64_t>(0, list.own.value)));
    const bool isCounted = list.own.rank >= 1 && list.own.rank <= kCounted;
    ui.text("m_pTextMyrank", own, isCounted ? std::to_string(list.own.rank) : tr("rank_list_myrank_no"));
    m_rows.fill(std::move(rows));
}

void WifeHuntRewardUI::initControls()
{
    for (const auto* band : Wife_shootXml::singleton().getDataArr())
        m_rewards.add<AcitiviRankMarkOrRankUI>(
            rankRow(band->TopAward.first, band->TopAward.second - 1, toRewards(band->FixReward)));
}
