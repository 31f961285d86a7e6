/*
 * Declares what the application calls on the game, from start to end, and the questions and
 * commands it passes in; the class has no fields, since the state lives in the singletons that the
 * methods ask.
 */
#pragma once
#include "Engine/App/Application.h"

// Starts the game, and takes it through the background and back.
class AppDelegate final : public Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationWillEnd() override;

    std::vector<std::pair<std::string, Node*>> getOpenScreens() override;
    Node* findControl(const std::string& name) override;
    std::string getText(const std::string& id) override;
    bool openScreen(const std::string& className) override;
    std::string describeState() override;
    void clockMoved(int64_t milliseconds) override;
};
