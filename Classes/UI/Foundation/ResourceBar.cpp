#include "UI/Foundation/ResourceBar.h"

#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

namespace {
struct Resource {
    int attribute;
    int place; // in the bar, from 1
    int effect;
    int function = 0; // of the main screen, with which it opens
};
} // namespace
static constexpr Resource kResources[] = {
    {kAttrWood, 1, 1001}, {kAttrFood, 2, 1002}, {kAttrIron, 3, 1003, 20}, {kAttrSilver, 4, 1004, 21}};
static constexpr char kGold[] = "m_pBaseTxtGoldnum";
static constexpr char kFirst[] = "m_pTextMain_resource1", kFirstSaved[] = "m_pTextMain_save_resource1";

bool ResourceBar::isIn(const Controls& ui)
{
    const SimpleCSReader& reader = ui.reader;
    return reader.FindController(kGold) || reader.FindController(kFirst) ||
        reader.FindController(kFirstSaved);
}

static void showOpen(Controls& ui)
{
    for (const Resource& resource : kResources)
        for (const char* part :
             {"m_pImageMain_resource%d", "m_pTextMain_resource%d", "m_pimgMain_resource%d"})
            if (resource.function)
                ui.show(
                    numbered(part, resource.place),
                    PlotTaskManager::singleton().isMainUIFunctionUnlock(resource.function));
}

ResourceBar::ResourceBar(Controls& ui) : m_ui(ui)
{
    if (ui.reader.FindController(kFirst))
        for (const Resource& resource : kResources) {
            const Node* icon = ui.reader.FindController(numbered("m_pImageMain_resource%d", resource.place));
            if (!icon) continue;
            m_iconScales[resource.attribute] = icon->getScaleX();
            ui.click(numbered("m_pimgMain_resource%d", resource.place), [attribute = resource.attribute] {
                CMessageBoxMgr::singleton().buyResource(attribute, 0);
            });
        }
    showOpen(ui);
    listen(PlotTaskManager::singleton().tasksChanged, [this] { showOpen(m_ui); });
    UpdateResource(kAttrAll);
    if (ui.reader.FindController(kFirstSaved)) UpdateSaveResource();
    join(CUserManager::singleton(), this);
    listen(GetMainPlayer()->spendableChanged, [this](int attribute) { UpdateResource(attribute); });
}

void ResourceBar::UpdateResource(int attribute)
{
    const PlayerUser& player = *GetMainPlayer();
    const bool isGold = attribute == kAttrGold || attribute == kAttrBoundGold || attribute == kAttrAll;
    if (isGold && m_ui.reader.FindController(kGold))
        m_ui.text(kGold, "main_currency_gold", getFormatValue(kAttrGold, player.getResValue(kAttrGold)));
    if (!m_ui.reader.FindController(kFirst)) return;
    for (const Resource& resource : kResources)
        if (attribute == resource.attribute || attribute == kAttrAll)
            m_ui.text(
                numbered("m_pTextMain_resource%d", resource.place),
                numbered("maincity_open_resnum_%d", resource.place),
                getFormatValue(resource.attribute, player.getResValue(resource.attribute)));
}

void ResourceBar::UpdateSaveResource() // nothing is protected
{
    for (const Resource& resource : kResources)
        if (resource.attribute != kAttrSilver)
            m_ui.text(
                numbered("m_pTextMain_save_resource%d", resource.place),
                numbered("maincity_open_resnum_%d", resource.place), getFormatValue(resource.attribute, 0));
}

void ResourceBar::fly(const Node* source, int attribute, Node& screen)
{
    const float* usualScale = lookUp(m_iconScales, attribute); // null: the bar has no such icon
    if (!source || !usualScale) return;
    const auto resource = std::ranges::find(kResources, attribute, &Resource::attribute);
    const Ref<Node> icon(m_ui.reader.FindController(numbered("m_pImageMain_resource%d", resource->place)));
    IEffect* effect = IEffect::createFromID(resource->effect, &screen);
    if (!effect) return;
    effect->setRotation(float(randomInt(0, 359)));
    ::fly(Ref<Node>(effect), screen, {*source, icon, *usualScale});
}
