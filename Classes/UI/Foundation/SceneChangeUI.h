#pragma once
#include "UI/Foundation/IUniqueDialog.h"

enum class EMapType { Kingdom, MainCity, Battle = 20 };

struct SSceneChange {
    EMapType map = EMapType::Kingdom;
    std::function<void()> covered = {}, done = {}; // change the scene; then what follows
    std::function<bool()> isReady = {};            // a battle waits for its data
};

// Covers the screen while the city, the map or a battle takes the place of another. It stays for a moment at least, and
// until all is there.
class SceneChangeUI final : public UniqueDialog<SceneChangeUI, SSceneChange> {
public:
    SceneChangeUI()
        : UniqueDialog(
              {.layout = "ui/scene_change_ui.csb",
               .level = 33,
               .directClose = true,
               .autoClosable = false,
               .topMargin = 0,
               .bottomMargin = 0})
    {
    }
    static void showUI(SSceneChange change) { showUniqueDialog<SceneChangeUI>(change); }
    void bindController() override;
    void initControls() override;
    void initData(const SSceneChange& change) override;
    void update(float seconds) override;

private:
    void showBattle(Node& background);
    void showTravel(Node& background);
    void load();
    void finish();
    int64_t m_startMs = 0;
    int m_loading = 0;
    unsigned m_change = 0;                // pictures of an earlier one don't count
    std::vector<Ref<Texture>> m_pictures; // held until the next scene has them
};
