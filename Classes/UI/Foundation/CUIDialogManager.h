#pragma once
#include "Logic/GameReloadManager.h"
#include "UI/Foundation/IUniqueDialog.h"

// A pop-up box: an object that outlives its showings and reads its layout for each of them. It covers no screen, so
// several may lie above each other. It closes by its close button, a tap on "touchclose", the back key, or a reload.
class CUIDialogManager : public IGameReloaded {
public:
    explicit CUIDialogManager(ScreenInfo i) : info(i) { GameReloadManager::singleton().Register(this); }
    CUIDialogManager(const CUIDialogManager&) = delete;
    ~CUIDialogManager() override;
    virtual const char* getUIFilePath() const { return info.layout; }
    virtual void bindController() {} // fixed texts and clicks, in each showing
    virtual void initControls() {}   // when it is in the scene
    virtual void onClose() {}

    bool showUI();                              // false: its layout can't be read
    void closeUI() { close(info.directClose); } // may be called from its own handlers
    void closeDirectly() { close(true); }
    bool isOpen() const { return bool(m_root); }
    bool isVisible() const { return m_root && m_root->isVisible(); }
    void setUILevel(int level);
    std::string getUIName() const; // its layout's file, without folders and ending
    static CUIDialogManager* getUIByName(const std::string& name); // null: it was never shown
    void OnGameReloaded() override { closeDirectly(); }

    Controls ui;
    ScreenInfo info;

private:
    void close(bool direct);
    void removeRoot();
    Ref<Node> m_root; // while it is open
};
