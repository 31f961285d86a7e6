#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/MainUI/Hud.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/MainUI/HudChat.h"
#include "UI/MainUI/HudColumns.h"
#include "UI/MainUI/IdleHint.h"
#include "UI/MainUI/QueuePanel.h"

class OffsetScrollView;

// What lies over the city and the map: the lord, resources, the builders, and the buttons that lead to all features. It
// stays open until the game is reloaded.
class CMainUI final : public UniqueDialog<CMainUI>, IUserListener {
public:
    CMainUI() : UniqueDialog(hud("ui/main.csb", 3)) {}
    void bindController() override;
    void initControls() override;
    enum class Place { City, Kingdom };
    void showWayTo(Place place);                           // where the button that changes between them leads
    void onMoveScrollView(const OffsetScrollView& ground); // the city was scrolled
    void flyItemGain(Node* from, int item);                // into the bag
    void flyTo(
        const char* button, const std::string& picture, const Node& from, std::function<void()> landed = {});
    void setChatChannel(ChatChannel channel) { m_chat.setChatChannel(channel); } // whose lines it shows
    // On low screens, and in Arabic, the left columns would cover a ring of buttons.
    void makeRoomForRing(bool isOpen);
    void closeQueues() { m_queues.close(); }
    void setWaitForClickPlotButton(bool waits) { m_hint.setWaitForClickPlotButton(waits); }
    void showNoviceIconEffect(); // what a story has shown is in the task list now
    struct Choices {             // the player's, which last longer than the HUD
        HudChat::Reading chat;
        bool areEventsOut = true, isTaskOut = true;
    };
    Choices getChoices() const { return {m_chat.getReading(), m_columns.areEventsOut(), m_isTaskOut}; }
    void setChoices(const Choices& choices);

private:
    static constexpr int kMapFunction = 1; // in the table of unlocks
    bool isOpenYet(int function) const;
    void updateEverySecond();
    void nameWay();
    void runWeatherEffect(Place here);
    void flyReward(const struct RewardInfo& reward, Node& from);

    // The lord and what he has (CMainUI_Player.cpp)
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int reason) override;
    void onMainPlayerNameChange() override;
    void showLordLevel();
    // What a finished work has brought shows in the middle, then flies to his power.
    void tellPowerOfBuilding(int position);
    void tellPowerOfResearch(int science, int level);
    void showPowerUpEff(int power, int lordExp);
    void playPowerUp(int power, int lordExp);

    // What he does next (CMainUI_Tasks.cpp)
    void updateChatNum(); // what is new for him alone, or his league
    void updateWorkers();
    void updateFreeWorks(); // those that can be ended for nothing
    void updatePlotTask();
    void updateQuest(); // after the story
    void adorn(const char* place, int effect, const char* animation = nullptr);
    void showTask(const FilledText& text, bool isDone);
    void onTaskTipLayerClicked();
    static bool showsStory(); // its next task, not a quest
    void slideTask(); // to the edge of the screen, where only its arrow shows, or back

    QueuePanel m_queues{ui};
    HudButtons m_buttons{ui};
    HudColumns m_columns{ui};
    HudChat m_chat{ui};
    IdleHint m_hint{ui};
    Place m_wayTo = Place::Kingdom;
    bool m_isTaskOut = true;
    int m_weather = 0;      // the effect that plays
    std::string m_taskGlow; // around the next task
    DelayCallerPtr m_powerUp;
};
