#include "Config/Model.h"
#include "Engine/App/View.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/Text.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/IEffect.h"

#include <set>

// Effects of the table side by side, a row each: `open effects 1` of a script shows six moments of the first eight.
static constexpr int kRows = 8, kMoments = 6;
static constexpr float kCell = 112;

static void addMoments(Node& holder, const EffectConfig& config, float y)
{
    auto name = make<Text>();
    name->setText(std::to_string(config.ID) + ' ' + config.Tag);
    name->setContentSize({300, 30});
    name->setPosition({-220, y + kCell / 2 + 6});
    holder.addChild(name);
    for (int i = 0; i < kMoments; ++i) {
        const Ref<IEffect> effect = IEffect::create(config, &holder);
        Timeline* timeline = effect->ui.reader.getTimeline();
        effect->setPosition({(float(i) - 2.5f) * 124, y});
        effect->setScale(0.5f);
        const int moment = timeline ? timeline->getDuration() * (2 * i + 1) / (2 * kMoments) : -1;
        for (int frame = 0; frame <= moment; ++frame)
            effect->ShowAnimationFrame(frame); // each: an animation goes on from where the last one ended
    }
}

static Sample effectPage(const char* name, int number)
{
    return widgetSample(name, [number](Node& holder) {
        auto ground = make<Sprite>("theme/panel_dark.png");
        ground->setScale(9, 15);
        holder.addChild(ground);
        std::set<std::string> files;
        int row = 0;
        for (const auto& [id, config] : EffectConfigManager::singleton().rows)
            if (config.File.ends_with(".csb") && config.Tag != "logo" && files.insert(config.File).second &&
                row++ / kRows == number)
                addMoments(holder, config, (3.5f - float((row - 1) % kRows)) * 160);
    });
}

static Sample live(const char* name, int id)
{
    return widgetSample(name, [id](Node& holder) {
        auto* effect = IEffect::createFromID(id, &holder);
        if (effect) effect->ui.text("m_Text01", id == 99067 ? "mail_battle_lost" : "mail_battle_won");
    });
}

static const Samples s_effects(
    {effectPage("effects 1", 0), effectPage("effects 2", 1), effectPage("effects 3", 2),
     effectPage("effects 4", 3), effectPage("effects 5", 4), effectPage("effects 6", 5),
     effectPage("effects 7", 6), effectPage("effects 8", 7), effectPage("effects 9", 8),
     effectPage("effects 10", 9), effectPage("effects 11", 10), effectPage("effects 12", 11),
     effectPage("effects 13", 12), effectPage("effects 14", 13), live("rain", 99051), live("snow", 99052),
     live("victory", 99066), live("defeat", 99067)});
