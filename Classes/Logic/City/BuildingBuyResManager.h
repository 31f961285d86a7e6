#pragma once
#include "Base/NumberValue.h"
#include "Logic/Manager.h"

#include <array>
#include <optional>
#include <vector>

// Helps when a work lacks resources: it picks the boxes of the bag that cover them, and tells what is still to be paid
// with gold. Screens ask by `showBuyDialog`; the player's yes runs their function.
class BuildingBuyResManager final : public Manager<BuildingBuyResManager> {
public:
    // What the resources are for; it chooses the words.
    enum Purpose { Build, Upgrade, Research, Train, MakeTraps, Heal };
    using Action = std::function<void()>;
    Signal<int, const Action&> itemsOffered, goldAsked; // purpose

    void OnGameReloaded() override { m_state = {}; }
    // At once when he has all of it; else after the dialog, with the boxes that he uses up: none when gold covers it all.
    void pay(
        Purpose purpose, const std::vector<NumberValue>& costs,
        std::function<void(std::optional<std::vector<NumberValue>> boxes)> paid);
    void showBuyDialog(int purpose, const std::vector<NumberValue>& costs, const Action& paid);
    bool lookAgain(); // what he has may be more by now, or less; false: it is the same

    struct Resource {
        int attribute = 0;
        int64_t missing = 0, covered = 0; // the missing part is not covered by items
        bool operator==(const Resource&) const = default;
    };
    const std::array<Resource, 4>& getResources() const { return m_state.resources; }
    bool isAllThere() const; // he lacks nothing any more, and no item either is needed
    const std::vector<NumberValue>& getItems() const { return m_state.items; } // that are used up
    int64_t getPay() const;                                                    // gold for what is missing
    std::vector<NumberValue> trySetMsgToUseItemData() const;                   // for the request

private:
    void choose(const Resource& resource);
    int64_t amountInItems(int attribute) const;
    struct State {
        std::array<Resource, 4> resources;
        std::vector<NumberValue> items, costs;
        bool usesItems = true; // false: he was asked for gold alone
        int64_t paidBy = 0;    // the tap that paid last
    } m_state;
};
