#pragma once
#include "Base/Listening.h"
#include "UI/Foundation/Controls.h"

// The people who stand in the city, each while his building does, and what they say.
class CityFolk : Listening {
public:
    CityFolk(Controls& ui, Node& overlay) : m_ui(ui), m_overlay(overlay) {}
    ~CityFolk();
    void init(); // when the city's layout is read
    void showNpcAc1();
    void playTalk(const char* place, const char* scene, const std::string& lines, int count);

private:
    void lift(Node& bubble); // above all that stands on buildings
    void showTalk();
    void showDrills(); // soldiers in training, beside their barracks
    static void ask();
    Controls& m_ui;
    Node& m_overlay;
    std::map<std::string, Node*> m_bubbles; // above their heads, by the names of their places
    bool m_isHere = false;
};
