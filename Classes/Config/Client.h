/*
 * Holds the values that tune the client's interface and city, together with tables of pictures,
 * texts and figures that are looked up by number. The ROW records at the top describe one entry
 * each, and CClientGlobalConfig keeps them in maps, lists and plain members. The getters only
 * read, so they are of use once loadData has filled the members. Getters built on lookUp hand out
 * a pointer into a map, null for an unknown id, while those built on find write a string into the
 * caller's variable and report success. Single settings sit in public groups and are read
 * directly.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"
#include "Config/Records.h"
#include "Engine/Core/Geometry.h"

#include <array>
#include <map>
#include <set>

// The class below only hands out a pointer to this type, for which a declaration is enough. Code
// that reads the fields of a text info needs the full definition as well.
struct TextInfo;

// One record shape serves three tables: the common icons, the races and the army types. A field
// added here appears in all three.
ROW(UICommonIcon, (int) ID, (string) note, (string) Icon, (string) Image, (string) tid, (string) descripe,
    (string) big_image, (int) build);
ROW(MessageBoxConfig, (int) id, (int) type, (int) event, (string) title, (string) content, (string) button,
    (string) icon_path);
ROW(QualityInfo, (int) id, (string) image, (string) image3, (int) effectID, (Color) nameTextColor);
ROW(SInputTextFildFontStyle, (int) style, (int, 20) placeHolderFontSize, (Color) placeHolderFontColor,
    (int, 20) textFontSize, (Color) textFontColor);
ROW(SNPCIconData, (int) id, (string) SmallIcon);
ROW(SPackageBgData, (int) id, (string) bg, (string) discount, (string) label, (string) pendant);

// The city's figures and clouds
ROW(MainUIEffect, (int) effect, (int) value);
ROW(BgEffect, (int) effectId, (int) value1, (int) value2, (int) chance); // chance in percent
// The second entry in a field's parentheses is the value it starts with. A fresh record therefore
// has fps 30 and speed 1 before anything is read into it.
ROW(NpcMainCity3DData, (int) id, (bool) cut, (string) path, (float) node_x, (float) node_y, (float) pos_x,
    (float) pos_y, (float) rotation3d_x, (float) rotation3d_y, (float) rotation3d_z, (float) scal,
    (int) buildIndex, (int, 30) fps, (float, 1) speed, (NumberValues) action);
ROW(NpcMainCityScript, (int) id, (float) rotation3d_x, (float) rotation3d_y, (float) rotation3d_z);
ROW(MoveNpcDataAc1, (Commas<Items<string>>) main_city_parent_name, (string) csb_path, (string) action,
    (Commas<Items<string>>) csb_name_list, (Commas<Items<int>>) build_limit);
// Has the same fields as MoveNpcDataAc1 apart from build_limit. The two are separate types, so a
// function written for one does not accept the other, and a field that both need has to be added
// twice.
ROW(MainCitySoldierNpcData, (Commas<Items<string>>) main_city_parent_name, (string) csb_path, (string) action,
    (Commas<Items<string>>) csb_name_list);
// The scale limits are two single fields, while the other settings with two numbers are each a
// FloatPair. Code that handles the pairs alike has to treat the scale on its own.
ROW(MoveCloudAc, (Commas<Items<string>>) main_city_parent_name, (Commas<Items<string>>) pic,
    (Exact<FloatPair>) offsetX, (Exact<FloatPair>) offsetY, (Exact<FloatPair>) alpha,
    (Exact<FloatPair>) moveTime, (Exact<FloatPair>) randStartTime, (float) randScaleMin,
    (float) randScaleMax);
ROW(FortressWalkPathInfo, (int) buildingIndex, (Commas<Items<string>>) path);

// Lord equipment and marches
ROW(LordEquipBox, (int) id, (Commas<Items<int>>) box, (int) package_page);
ROW(LordSuitMark, (int) id, (string) img, (string) tid);
ROW(LordSuit, (int) id, (string) img, (string) name, (Commas<Items<int>>) mark, (string) tid);
ROW(SMarchLineCsbMetadata, (int) count, (int) row, (string) lineCsb);

// The client's own tuning values. A value stands under the names of its element and attribute:
// <ChangeName min="3"/> is ChangeName.min.
struct CClientGlobalConfig : BaseConfig<CClientGlobalConfig>, table::Groups {
    static constexpr bool kMadeInOwnFile = true;
    static constexpr auto file = "resource/xml/client_global.xml";
    static constexpr auto iconFile = "resource/xml/ui_common_icon.xml";
    static constexpr auto messageFile = "resource/xml/client_system_box.xml";
    void loadData();

    // <mainui><info .../></mainui>: what is absent there is 0; without the element these defaults stand.
    ROW(MainUi, (float) config_start_scal, (float) for_ui_scal, (int) for_ui_start_building,
        (float) for_city_max, (float) for_city_min, (float) earth_speed, (float) fly_resource_scal,
        (int) fly_resource_num_min, (int) fly_resource_num_max, (int) recommended_task_tip_lv,
        (Exact<Items<IntPair>>) recommended_task_tip_time, // up to this castle level: seconds
        (int) resource_full, (float) water_speed_x, (float) moutain_speed_x, (float) sky_speed_x,
        (float) water_speed_y, (float) moutain_speed_y, (float) sky_speed_y, (float) water_scal,
        (float) moutain_scal, (float) sky_scal);
    // Designated initialisers have to follow the order of declaration in MainUi, so a field moved
    // there must move here too or the code does not compile. Fields that are not named here, such
    // as config_start_scal and earth_speed, start at zero.
    MainUi mainui{
        .for_ui_start_building = 2,
        .for_city_max = 10,
        .for_city_min = 0.667f,
        .fly_resource_scal = 1,
        .fly_resource_num_min = 3,
        .fly_resource_num_max = 13,
        .resource_full = 10,
        .water_speed_x = 0.1f,
        .moutain_speed_x = 0.2f,
        .sky_speed_x = 0.05f,
        .water_speed_y = 0.1f,
        .moutain_speed_y = 0.2f,
        .sky_speed_y = 0.05f,
        .water_scal = 0.1f,
        .moutain_scal = 0.1f,
        .sky_scal = 0.1f,
    };
    // The key is a bound and not the number of an effect. A map keeps its keys ascending, so a
    // draw belongs to the first bound that reaches it: with bounds 30 and 100, a draw of 45 falls
    // to the entry at 100. Two effects cannot share one bound.
    std::map<int, MainUIEffect> effect; // by the chance up to which it is drawn
    // The size is fixed: an index runs from 0 to 3, and size() says 4 however many entries were
    // filled.
    std::array<BgEffect, 4> bg_effect;  // the HUD's weather
    const MainUIEffect* getNowEffect() const;

    // GROUP declares a type and a member in one go. The type bears the name with an underscore at
    // its end, as in FlyResource_, and is needed when a group is passed on by pointer or
    // reference.
    GROUP(ChangeName, (int) min, (int) max);
    GROUP(Attack, (int) HeroNumMin);
    GROUP(Honor, (int) enable);
    // Exactly 1 switches it on. Any other number, such as 2 or -1, counts as off.
    bool isEnableHonor() const { return Honor.enable == 1; }
    GROUP(NpcHelp, (string) fs_icon, (string) zs_icon, (int, 3) time_second, (int, 60) time_second_hide);
    GROUP(TowerIcon, (string) icon);
    GROUP(Quest, (int) TownhallLV, (int) QuestEffectLv, (int) QuestEffectTime);
    GROUP(Monster, (float) DieTime);
    GROUP(BuyGoldTime, (int, 300) time);
    GROUP(ExpAndTriOpenLv, (int) lv); // castle levels at which features open
    GROUP(SmithyOpenLv, (int) lv);
    GROUP(PrisonOpenLv, (int) lv);
    GROUP(GlobalSpeakOpenLv, (int) lv);
    GROUP(_3thCoinOpenLv, (int) lv);
    GROUP(UnchartedOpenLv, (int) lv);
    GROUP(ChatHorn, (string) hornIcon);
    GROUP(BigWorldChatHorn, (string) hornIcon);
    GROUP(ChatReportTime, (int) time);
    GROUP(DropSpeed, (float, 0.1f) LeftSpeed, (float, 0.1f) RightSpeed);
    GROUP(BubbleSigh, (string) image);
    GROUP(JumpToSpecifyScience, (Commas<Items<int>>) ScienceID);
    GROUP(EatExpBook, (int) maxMovePixel, (float) beginEatExpContinue, (float) eatOneExpTime);
    GROUP(PackageTip, (int, 20864) time);
    GROUP(LordHead, (int, 1) male, (int, 2) female);
    GROUP(UseItem, (int, 1) max);
    GROUP(Activity, (int, 604800) previewTimeSeond);
    GROUP(Use3DMap, (int, -25) cameraAngle);
    GROUP(ScienceRestrict, (int) version);
    GROUP(FortressBattleStartTime, (int) time);
    GROUP(KingBattleStartTime, (int) time);
    GROUP(ImperialBraveStartTime, (string) Start_Time, (int) Interval_Time, (int) Cycle_Time);
    GROUP(MarqueeUIHideTime, (int) time);
    GROUP(MigrateConfig, (int) time);
    GROUP(CheckServer, (int, 100) id);
    // A plain member outside the groups, so it has no element and attribute name of its own in its
    // declaration. It is true until something sets it.
    bool EnableFreeMarch = true;
    Color RedTidStyle{0, 0, 0, 0}; // a price that the player cannot pay
    Color GrayTidStyle{0, 0, 0, 0};
    Color DailyTaskGrayTidStyle{0, 0, 0, 0};
    // ProvinceMap and OverlordMap start with equal values but are tuned apart, so a change to one
    // leaves the other as it is. At the start minscale 0.9 lies below smallscale 1, and maxscale
    // 2.2 above largescale 2.
    GROUP(
        ProvinceMap, (Color, 0, 0, 255) selfclr, (Color, 255, 0, 0) otherclr, (float, 1) smallscale,
        (float, 0.9f) minscale, (float, 2) largescale, (float, 2.2f) maxscale);
    GROUP(
        OverlordMap, (Color, 0, 0, 255) selfclr, (Color, 255, 0, 0) otherclr, (float, 1) smallscale,
        (float, 0.9f) minscale, (float, 2) largescale, (float, 2.2f) maxscale);

    // Pictures and styles
    const UICommonIcon* getUICommonIcon(int id) const { return lookUp(m_icons, id); }
    // Races and army types have maps of their own, so an id can stand for three different rows
    // depending on the getter. An id taken from one table must not be passed to the getter of
    // another.
    const UICommonIcon* getRaceInfo(int id) const { return lookUp(m_races, id); }
    const UICommonIcon* getArmyTypeInfo(int id) const { return lookUp(m_armyTypes, id); }
    const TextInfo* getUICommonIconTextInfo(int id) const; // never null
    const MessageBoxConfig* getMessageConfig(int id) const { return lookUp(m_messages, id); }
    const QualityInfo* getQualityInfo(int quality) const; // never null
    std::string getRankImage(int rank) const;
    std::string getRankBackgroundImage(int rank) const;
    // The shops, the online reward and the mobilization each own a QualityPictures, so the same
    // quality can look different in each. A new place with such pictures needs one more member and
    // two getters like these.
    std::string getDragonShopQualityImage(int quality) const { return m_dragonShop.image(quality); }
    int getDragonShopQualityEffect(int quality) const { return m_dragonShop.effect(quality); }
    std::string getDragonShopDiscountImage(int quality) const { return m_dragonShopDiscount.image(quality); }
    int getDragonShopDiscountEffect(int quality) const { return m_dragonShopDiscount.effect(quality); }
    std::string getOnlineRewardQualityImage(int quality) const { return m_onlineReward.image(quality); }
    int getOnlineRewardQualityEffect(int quality) const { return m_onlineReward.effect(quality); }
    std::string getMobilizationQualityImage(int quality) const { return m_mobilization.image(quality); }
    int getMobilizationQualityEffect(int quality) const { return m_mobilization.effect(quality); }
    std::string getRechargeTextCsbPath(int language) const;
    // Works by the same rule as the sharing texts: on false the picture keeps what the caller had
    // put in it. A caller can thus set a fallback picture first and ignore the result.
    bool getChipQualityPic(int quality, std::string& picture) const
    {
        return find(m_chipImages, quality, picture);
    }
    const SInputTextFildFontStyle* getInputTextFildFontStyle(int style) const
    {
        return lookUp(m_inputStyles, style);
    }
    const SNPCIconData* getNPCIconData(int id) const { return lookUp(m_npcIcons, id); }
    // Mere membership in a set decides, so an item listed twice has the same effect as one listed
    // once.
    bool isShowSpecPoptipsItem(int itemId) const { return m_specialTipItems.contains(itemId); }
    const SPackageBgData* getPackagBgData(int id) const { return lookUp(m_packageBgs, id); }
    // Being static, it can be called without a config object. It returns nothing, so the caller
    // cannot tell from the call itself whether a level had a picture.
    static void getSkillLvPic(int level, std::string& picture);

    // The city
    const NpcMainCity3DData* getNpcData(int id) const { return lookUp(m_npcs, id); }
    // Scripts are kept apart from the figures, so a figure found by getNpcData may still have no
    // script. Test both pointers separately.
    const NpcMainCityScript* getNpcScript(int id) const { return lookUp(m_npcScripts, id); }
    MoveNpcDataAc1 MoveNpcAction1;
    MainCitySoldierNpcData MainCitySoldierNpc;
    std::map<std::string, int> npcBuildings; // node name: the building that its figure needs
    std::vector<MoveCloudAc> MoveCloudAction;
    // The three lists are independent members, and nothing in the type keeps their lengths equal.
    // Check the size of each before using one index for several.
    GROUP(
        GeneralWalk, (Commas<Items<string>>) walk_pos, (Commas<Items<int>>) walk_action_idle,
        (Commas<Items<int>>) walk_action_move, (int, 10) moveSpeed, (Exact<FloatPair>) randStopTime);
    std::vector<FortressWalkPathInfo> FortressWalkPath;
    // As with the walk, the probabilities, dialogues and answers are separate lists whose lengths
    // the type does not tie together.
    GROUP(
        NpcDialog, (int) open_lv, (int) trigger_time, (int) dialog_show_time,
        (Commas<Items<int>>) trigger_probability, (Commas<Items<string>>) dialog_npc,
        (Commas<Items<string>>) answer_npc);
    GROUP(
        FlyResource, (float, 0.9f) move_time, (float, 1.5f) scale_bigger, (float, 0.1f) scale_bigger_time,
        (float, 0.1f) scale_recover);
    // Points at a member of this object, so it is never null and stays valid as long as the config
    // does.
    const FlyResource_* getFlyAnimation() const { return &FlyResource; }

    // Lord equipment, sharing, marches
    GROUP(LordEquipFilter, (Commas<Items<int>>) conditions);
    GROUP(LordGemFilter, (Commas<Items<int>>) conditions);
    GROUP(LordGembox, (Commas<Items<int>>) gem);
    GROUP(LordMatbox, (Commas<Items<int>>) mat);
    GROUP(LordSteelbox, (Commas<Items<int>>) steel, (int) package_page);
    GROUP(KingBattleChatItem, (Commas<Items<int>>) id);
    GROUP(FBShareAchieveLv, (string) achieveLvToIndex);
    std::vector<LordEquipBox> LordEquipbox;
    const LordEquipBox* getLordEquipSuitBox(int id) const;
    const LordSuitMark* getLordSuitMark(int id) const { return lookUp(m_suitMarks, id); }
    // The suits whose pieces the smithy lists together
    const std::vector<LordSuit>& getLordForgeSuits() const { return m_forgeSuits; }
    const LordSuit* getLordForgeSuit(int id) const;
    // The pointer turns into a bool: a suit is visible exactly when getLordForgeSuit finds it.
    // There is no separate flag to keep in step.
    bool isLordForgeSuitVisible(int id) const { return getLordForgeSuit(id); }
    // False, and the text left as it was, when there is none.
    bool getNewHeroToIndex(int hero, std::string& text) const { return find(m_heroShares, hero, text); }
    bool getSoldierLvToIndex(int level, std::string& text) const
    {
        return find(m_soldierShares, level, text);
    }
    bool getLordLvToIndex(int level, std::string& text) const { return find(m_lordShares, level, text); }
    bool getChapterName(int id, std::string& text) const { return find(m_chapters, id, text); }
    NumberValue getKingBattleChatItem(int index) const; // counted from 1
    bool isFindBuildingLvUpItem(int building, std::vector<int>& items) const;
    // How a march of so many soldiers is drawn; null for a few.
    const SMarchLineCsbMetadata* getMarchLineCsbMeta(int marchKind, int64_t soldiers) const;
    ROW(SMarchStyleMetadata, (int) soldierType, (int) num, (string) lineCsb);
    // Hands out the list itself and not a copy. A caller that keeps the reference sees later
    // changes, and one that needs a fixed state has to copy it.
    const std::vector<SMarchStyleMetadata>& getBuildupMarchStyleMeta() const { return m_buildupStyles; }
    const std::vector<int>& getHangUpAutoFightEffectID() const { return m_hangUpEffects[0]; }
    const std::vector<int>& getHangUpNormalFightEffectID() const { return m_hangUpEffects[1]; }
    const std::vector<int>& getHangUpBossFightEffectID() const { return m_hangUpEffects[2]; }
    ROW(SoldierAttr, (int) value, (bool) flag, (float) number);
    // Indexes run from 0 to 16. The square brackets of std::array do not check this, so a number
    // that comes from elsewhere must be tested first.
    std::array<SoldierAttr, 17> SoldierAttrValue;

private:
    // Images and effects sit in two maps, so a quality may have one without the other. Since the
    // first row counts, a later one must not overwrite it: if quality 3 comes with a.png and then
    // with b.png, a.png stays.
    struct QualityPictures { // the first row of a quality counts
        std::map<int, std::string> images;
        std::map<int, int> effects;
        void load(const table::XmlElement* section);
        std::string image(int quality) const;
        int effect(int quality) const;
    };
    // Shared by the getters that fill a string. It takes the map as an argument and needs no
    // object, so a new table of texts needs only a map and a one-line getter.
    static bool find(const std::map<int, std::string>& texts, int key, std::string& text);
    // The helpers that take an element read from a parsed document, which has to stay alive until
    // they return. This one is given none and has to get at its data by itself.
    void loadIcons();
    // The element can be absent, and mainui must then keep its initial values. Emptying the record
    // before testing for the element would lose them: for_city_max would fall from 10 to 0.
    void loadMainUi(const table::XmlElement* info);
    void loadPictures(const table::XmlElement* root);
    void loadCity(const table::XmlElement* root);
    void loadLord(const table::XmlElement* root);
    void loadMarches(const table::XmlElement* section);

    std::map<int, UICommonIcon> m_icons, m_races, m_armyTypes;
    std::map<int, MessageBoxConfig> m_messages;
    std::map<int, QualityInfo> m_qualities;
    std::map<int, std::string> m_rankImages, m_rankBackgrounds, m_rechargeLayouts, m_chipImages;
    QualityPictures m_dragonShop, m_dragonShopDiscount, m_onlineReward, m_mobilization;
    std::map<int, SInputTextFildFontStyle> m_inputStyles;
    std::map<int, SNPCIconData> m_npcIcons;
    std::map<int, SPackageBgData> m_packageBgs;
    std::set<int> m_specialTipItems;
    std::map<int, NpcMainCity3DData> m_npcs;
    std::map<int, NpcMainCityScript> m_npcScripts;
    std::map<int, LordSuitMark> m_suitMarks;
    std::vector<LordSuit> m_forgeSuits;
    std::map<int, std::string> m_heroShares, m_soldierShares, m_lordShares, m_chapters;
    // Unlike the maps that keep one row for a key, this one and m_marchLines keep a list under
    // each key, so several entries can share it.
    std::map<int, std::vector<int>> m_levelUpItems;
    std::map<int, std::vector<SMarchLineCsbMetadata>> m_marchLines;
    std::vector<SMarchStyleMetadata> m_buildupStyles;
    // Entry 0 is for automatic fights, 1 for normal ones and 2 for bosses. The three getters rely
    // on this order, so whatever fills the array has to keep to it.
    std::vector<int> m_hangUpEffects[3];
};
