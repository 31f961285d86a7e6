#include "Base/Json.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Json.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Render/EasySprite3D.h"
#include "Render/ShaderMgr.h"
#include "UI/City/NewCityMap.h"

// Pictures of the ground

using Waves = void (ShaderMgr::*)(Node*, ShaderMgr::Reach) const;

static void showWater(Node& holder, const char* layout, Waves waves)
{
    holder.removeAllChildren();
    const auto water = loadLayout(layout);
    if (!water) return;
    holder.addChild(water);
    (ShaderMgr::singleton().*waves)(water->getChildByName("m_pPanelOutcityWater"), ShaderMgr::Reach::Tree);
}

void NewCityMap::addOutcityWaterEffect(Node& holder)
{
    showWater(holder, "ui/main_city_outcity_water.csb", &ShaderMgr::setOutcityUVWaterEffectShader);
}

void NewCityMap::addIncityWaterEffect(Node& holder)
{
    showWater(holder, "ui/main_city_incity_water.csb", &ShaderMgr::setIncityUVWaterEffectShader);
}

// Models

static Vec4 readNumbers(const base::JsonReader& from, const char* key)
{
    std::string text;
    from.readObject(key, text);
    Vec4 numbers;
    std::sscanf(text.c_str(), "%f, %f, %f, %f", &numbers.x, &numbers.y, &numbers.z, &numbers.w);
    return numbers;
}

NewCityMap::SWaterArgs NewCityMap::jsonArrayTowaterArgs(const std::string& models, const std::string& name)
{
    const Json::Value document = parseJson(models);
    const base::JsonReader entries = base::JsonReader(document).member(name.c_str());
    SWaterArgs water;
    if (!entries.size()) return water;
    water.name = name;
    const base::JsonReader first = entries.element(0);
    const Vec4 place = readNumbers(first, "Position");
    water.position = {place.x, place.y};
    if (first.has("Scale")) first.readObject("Scale", water.scale);
    return water;
}

void NewCityMap::applyWaterEffect(EffectWater& effect, const std::string& name)
{
    const Json::Value document = parseJson(Files::singleton().readText("map/water/effect_" + name + ".json"));
    if (!document.isObject()) return;
    const base::JsonReader from(document);
    for (const char* key : {"_ColorStrength", "_Distortion", "_Height"}) {
        float value = 0;
        from.readObject(key, value);
        effect.setUniformFloat(key, value);
    }
    const Vec4 tint = readNumbers(from, "_TintColor");
    effect.setUniformVec4("_TintColor", {tint.x, tint.y, tint.w, tint.z}); // so these files have it
    for (const char* key :
         {"_CausticDirection", "_DistortionDirection", "_CausticTex1_ST", "_CausticMask_ST", "_WaterColor"})
        effect.setUniformVec4(key, readNumbers(from, key));
}

Ref<EasySprite3D> NewCityMap::addWater(const std::string& name, Node& parent, const std::string& models)
{
    auto water = EasySprite3D::create("map/water/" + name + ".c3b");
    if (!water) return water;
    const SWaterArgs args = jsonArrayTowaterArgs(models, name);
    water->setName(name);
    water->setPosition(args.position);
    water->setScale(args.scale);
    water->setDrawSelf(false); // one sees only its waves
    parent.addChild(water);
    const auto effect = make<EffectWater>();
    water->addEffect(effect, 1);
    applyWaterEffect(*effect, name);
    return water;
}
