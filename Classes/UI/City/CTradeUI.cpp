#include "UI/City/CTradeUI.h"

#include "Base/DateTime.h"
#include "Base/Rate.h"
#include "Config/Shop.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CTradeManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Net/Proven.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Models/MapCastleModel.h"

static constexpr int kResources[] = {kAttrWood, kAttrFood, kAttrIron, kAttrSilver}; // by row
static constexpr const char* kReceived[] = {
    "m_pTextWood_Num", "m_pTextFood_Num", "m_pTextIron_Num", "m_pTextSilver_Num"};
static constexpr int kEffectCapacity = 10, kEffectTax = 11, kEffectSpeed = 12;

static int64_t weightOf(int row) // of one unit
{
    return std::max(1, CTradeConfig::singleton().getResourceWeight(kResources[row]));
}

AmountChooser::Names CTradeUI::row(int number) const
{
    return {
        numbered("m_pBtnLess_%d", number), numbered("m_pBtnAdd_%d", number), numbered("m_pSlider_%d", number),
        numbered("m_pTextField_%d", number)};
}

void CTradeUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextMycity", "m_pBtnGet");
    ui.click("m_pBtnGet", [this] { onClickTrade(); });
}

void CTradeUI::initData(const uint64_t&)
{
    for (auto& amount : m_amounts)
        amount.set(0);
    follow(*this, [this] { update(); });
}

void CTradeUI::update()
{
    const auto* known = LeagueDataManager::singleton().getMember(data);
    if (!known) { // he or the player has left
        if (isOpen()) CSystemTip::showTid("trade_no_member");
        return closeUI();
    }
    const int level = CBuildingDataManager::singleton().getHighestLvl(kEmbassy);
    const auto* embassy = CBuildingFunctionConfig::singleton().getEmbassyFunction(kEmbassy, level);
    const auto& player = *GetMainPlayer();
    m_capacity = embassy ? embassy->weight : 0;
    m_bonus = player.getEffectValue(kEffectCapacity);
    m_tax = std::max(0, (embassy ? embassy->cess : 0) - player.getEffectValue(kEffectTax)) / 10'000.0;
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    if (const std::string icon = MapCastleModel::getCityIcon(castle, 0); !icon.empty())
        ui.image("m_pImgCity", icon);
    ui.text("m_pTextGet", own, known->playerName);
    ui.text("m_pTextTariff", own, float(m_tax * 100));
    ui.text("m_pTextAddEfc", "build_ui_trade_value_add", getFormatCount(m_bonus));
    ui.show("m_pTextAddEfc", m_bonus > 0);
    const float way =
        KingdomMap::singleton().distanceFromMyCastle({float(known->castleX), float(known->castleY)});
    const double speed = 0.5 * (1 + player.getEffectValue(kEffectSpeed) / 10'000.0); // tiles a second
    ui.text("m_pTextTime", own, FormatTimeString(int64_t(way / speed), 3));
    for (int row = 0; row < 4; ++row)
        ui.text(
            numbered("m_pTextMain_nor_resource%d", row + 1), own,
            getFormatValue(kResources[row], player.getValue(kResources[row])), weightOf(row));
    refresh();
}

int64_t CTradeUI::getLoad() const
{
    int64_t load = 0;
    for (int row = 0; row < 4; ++row)
        load += m_amounts[row].amount() * weightOf(row);
    return load;
}

void CTradeUI::refresh()
{
    if (std::exchange(m_isRefreshing, true)) return; // one amount may change the range of another
    for (int row = 0; row < 4; ++row) {
        const int64_t amount = m_amounts[row].amount(), owned = GetMainPlayer()->getResValue(kResources[row]);
        const int64_t free = m_capacity + m_bonus - getLoad() + amount * weightOf(row);
        m_amounts[row].setSliderEnd(std::min((m_capacity + m_bonus) / weightOf(row), owned));
        m_amounts[row].setRange(0, std::max<int64_t>(0, std::min(free / weightOf(row), owned)));
        ui.text(kReceived[row], own, getFormatCount(amount - atRate(amount, m_tax)));
    }
    ui.text("m_pTextWeight", own, getFormatCount(getLoad()), getFormatCount(m_capacity));
    ui.allow("m_pBtnGet", getLoad() > 0);
    m_isRefreshing = false;
}

void CTradeUI::onClickTrade()
{
    std::vector<NumberValue> resources;
    for (int row = 0; row < 4; ++row)
        if (const int64_t amount = m_amounts[row].amount())
            resources.push_back({kResources[row], int(amount)});
    if (resources.empty() || !HeroQueueDataManager::singleton().canExpedition()) return;
    std::ranges::sort(resources, {}, &NumberValue::id);
    const auto hasLeft = risen([] {
        return std::ranges::count_if(KingdomMap::singleton().getOwnerMarches(), [](const auto& march) {
            return march.second.marchType == kMarchTrade;
        });
    });
    if (!CTradeManager::singleton().onSendMsgToServerTrade(int64_t(data), resources)) return;
    whenProven(hasLeft, [] { CSystemTip::showTid("tip_guild_operate_success"); });
    closeUI();
    if (!KingdomMapView::singleton().isOpen()) goToCastle(); // there he sees the cart leave
}
