#pragma once
#include "Config/Xml/Championship.h"
#include "Config/Xml/Shop.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Texts/FilledText.h"

struct GiftPackConfig;

// A line of what a pack holds: a good with its count, or what else it brings.
struct SPackLine {
    SPackLine(const RewardInfo& good) : reward(good) {}
    SPackLine(std::string picture, std::string title, std::string much = {})
        : icon(std::move(picture)),
          name(std::move(title)),
          value(std::move(much))
    {
    }
    RewardInfo reward = {}; // unless there is a picture
    std::string icon = {}, name = {}, value = {};
    int effect = 0;  // played in place of the picture
    float scale = 1; // of the picture
};
class CGiftPackDetailCell final : public IBaseUIComponent {
public:
    CGiftPackDetailCell() : IBaseUIComponent("ui/gift_shop_buy_cell.csb") {}
    void show(const SPackLine& line, int row);
};

// What the lines below it have in common: "Each day for 30 days".
class CGiftPackDetailCellMonth final : public IBaseUIComponent {
public:
    CGiftPackDetailCellMonth() : IBaseUIComponent("ui/gift_shop_buy_cell_month.csb") {}
    void show(const FilledText& text) { ui.text("Text_Month", text.get()); }
};

// The gold, what the days of a card and its effects bring, goods, rights.
enum class PackIs { Offered, Bought };
void showPackContents(List& list, int packType, const GiftPackConfig& gift, PackIs state = PackIs::Offered);

// What a pack of the championship brings beside goods.
SPackLine describeRight(const PrivilegeXml::Cell& right);
std::optional<SPackLine> findFrame(const Championship_packageXml::Cell& pack); // of this season

// That a pack of the championship brings; none: it is no such pack.
std::vector<SPackLine> rightsOf(int packType, int smallGift);

// Only what can be counted, the gold first.
Rewards rewardsOf(const GiftPackConfig& gift);
