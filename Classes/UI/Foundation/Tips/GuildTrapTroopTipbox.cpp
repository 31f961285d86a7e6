#include "UI/Foundation/Tips/GuildTrapTroopTipbox.h"

struct TipLook {
    const char *effect, *text;
};
static constexpr TipLook kLooks[] = {
    {"effect/e_maoyi_luedu_win.csb", "trading_ui4_text3"},
    {"effect/e_maoyi_luedu_lose.csb", "trading_ui4_text4"},
    {"effect/e_maoyi_luedu_win.csb", "trading_ui4_text2"},
    {"effect/e_maoyi_luedu_win.csb", "trading_ui4_text1"},
    {"effect/e_maoyi_luedu_win.csb", "trading_ui4_text7"},
    {"effect/e_maoyi_luedu_lose.csb", "trading_ui4_text9"},
    {"effect/e_ui_win_small.csb", "__resource_battle_result_win"},
    {"effect/e_ui_lose_small.csb", "__resource_battle_result_lose"}};

Ref<GuildTrapTroopTipbox> GuildTrapTroopTipbox::create(ETipType type, Node& parent)
{
    constexpr int kAbove = 2000;
    auto box = makeCell<GuildTrapTroopTipbox>(type);
    if (!box) return box;
    const Size size = parent.getContentSize();
    box->setPosition({size.w / 2, size.h / 2});
    parent.addChild(box, kAbove);
    return box;
}

void GuildTrapTroopTipbox::bindController()
{
    if (m_type < PlunderWon || m_type > Lost) return;
    const TipLook& look = kLooks[m_type - 1];
    Node* holder = ui.find(Name<>("m_pEffNode"));
    auto effect = make<IBaseUIComponent>();
    if (!holder || !effect->load(look.effect)) return;
    m_effect = effect;
    if (m_type == Won || m_type == Lost) { // an edition may have a picture of the word
        effect->ui.image(m_type == Won ? "e_ui_win_wenzi" : "e_ui_lose_wenzi", tr(look.text));
        effect->ui.localise("Text_1");
    } else
        effect->ui.text("Text_1", look.text);
    effect->setVisible(false);
    holder->addChild(effect);
}

void GuildTrapTroopTipbox::play(std::function<void()> finished, float delaySec)
{
    m_finished = std::move(finished);
    if (!m_effect) return;
    if (delaySec > 0)
        scheduleOnce(
            "delay play eff", [this](float) { start(); }, delaySec);
    else
        start();
}

void GuildTrapTroopTipbox::start()
{
    m_effect->setVisible(true);
    m_effect->ui.reader.PlayAnimation("autoplay", [this] {
        const Ref<GuildTrapTroopTipbox> alive(this);
        setVisible(false);
        if (m_finished) m_finished();
        removeFromParent();
    });
}
