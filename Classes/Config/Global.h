/*
 * Declares the shared game rules as typed fields and the curves that turn an amount into gold.
 * Each GROUP member registers its name and address with the Groups base while the object is built,
 * and loadData later walks that list to fill the members from the XML. What does not fit a group,
 * such as maps keyed by level or lists of rows, is filled by loadData itself and partly hidden
 * behind getters. Because the registered addresses point into the object, it cannot be copied.
 * Pointers and references from the getters lead into the config's own storage.
 */
#pragma once
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"
#include "Config/Records.h"

#include <map>

// These stand on any of the file's elements.
ROW(GlobalValues, (int) Build_FreeTime, (int) Employ_Gold, (int) Employ_Time, (int) ResBuild_SpeedUp_Double,
    (int) ResBuild_SpeedUp_Time, (int) QueueCount, (int) HeroCountInQueue, (int) QueueMaxCount,
    (int) MaxHeroCountInQueue, (int) MaxSkillPower, (int) MaxVigour, (int) VigourTime, (int) VigourValue,
    (IntMap) MovePower);
// Only MultipleMin decides which row getHangUpDifficulty picks; MultipleMax takes no part in the
// choice.
ROW(HangUpDifficultyInfo, (int) ID, (int) MultipleMax, (int) MultipleMin, (string) Image, (string) Name);
// A bonus `att` for levels from minLevel to maxLevel, both included.
ROW(PrisonAtkBouns, (int) minLevel, (int) maxLevel, (int) att);
ROW(SecrectMonsterInfo, (int) MonsterID, (float) Scale, (Exact<FloatPair>) Offset);
// loadData sorts the corners, so minX <= maxX and minY <= maxY hold for the blocks it stores.
ROW(BlackBlockRect, (int) minX, (int) minY, (int) maxX, (int) maxY);
ROW(SVersionControlInfo, (int) ID, (string) TID);
// Both parts come from <Investigation>: the speed from the element itself, the costs from its
// children.
struct SpyInfoCfg {
    int speed = 0;
    std::map<int, int> costs; // by spy level
};
struct SubcriptionPackInfo {
    int ID = 0;
    // All ids in file order, without the grouping that the semicolons in the file make.
    std::vector<int> BuffId;
    int SubscriptionID = 0, ConsumptionID = 0;
};

// The rules that server and client share and no other table carries. A value stands under the names of its
// element and attribute: <Migrate CastleLevel="8"/> is Migrate.CastleLevel. Times are in seconds.
struct CGlobalConfig : BaseConfig<CGlobalConfig>, GlobalValues, table::Groups {
    static constexpr bool kMadeInOwnFile = true;
    static constexpr auto file = "resource/xml/global.xml";
    // Meant to run once on a new object, since the lists below are appended to.
    void loadData();

    int getBuildingFreeTimeWithoutEffect() const { return Build_FreeTime; }
    int getEmployGold() const { return Employ_Gold; }
    int getQueueCount() const { return QueueCount; }
    int getHeroCountInQueue() const { return HeroCountInQueue; }
    int getQueueMaxCount() const { return QueueMaxCount; }
    int getMaxHeroCountInQueue() const { return MaxHeroCountInQueue; }
    int getMaxSkillPower() const { return MaxSkillPower; }
    int getMaxVigour() const { return MaxVigour; }
    int getVigourCost(int key) const { return MovePower.get(key); }

    // The castle and its lord
    GROUP(ChangeAppearance, (Full<IntPair>) ChangeAppearanceCost);
    // One attribute holds both halves of the price: the first number is the type of cost, the
    // second the amount.
    int getHeadChangeCostType() const { return ChangeAppearance.ChangeAppearanceCost.first; }
    int getHeadChangeCost() const { return ChangeAppearance.ChangeAppearanceCost.second; }
    GROUP(ChangeName, (int) Gold);
    GROUP(NpcHelp, (Exact<NumberValue>) Cost);
    GROUP(NPC_Reward, (int) Count);
    GROUP(HeroSkillExp, (int) ItselfRate);
    // SkillID has a second default: loadData sets 200 when the element is present but names no
    // skill.
    GROUP(Leader_parameter, (int) Castle_lv, (int) Addeffect, (int) CD, (int) SkillID);
    GROUP(lord_Equip, (int) maxnum);
    GROUP(lord_NewEquip, (int) GiftID);
    GROUP(LordEquipHonor, (int, 70) unlock);
    // Min and Max count only as a pair. If either is missing or not a number, loadData puts both
    // back to their defaults.
    GROUP(Judgment, (int) Min, (int) Max); // ten-thousandths
    GROUP(PatrolTime, (int) Time);
    GROUP(WishPool, (int) itemID);
    GROUP(
        Village, (int) Taxtime, (int) maxitem, (int) celebrateitem, (int) transportpoint, (int) maxgold,
        (int) maxmoon);
    GROUP(CureFairyTime, (int) Time);
    GROUP(PlotQuest, (int) MonsterId, (int) LvLimit);
    GROUP(PowerLV, (double) LVRatio);
    GROUP(PowerLordLV, (double) LordLVRatio);
    // Filled from the <List> rows of <PowerQuality>; a later row for the same quality replaces the
    // earlier one.
    std::map<int, double> PowerQuality;
    // 0 for a quality without a row, so a caller that multiplies by the ratio gets 0 and not the
    // unchanged value.
    double getHoerQualityRatio(int quality) const;
    // 0 when the piece has no box; rows that lack EquipID or ItemID are not loaded.
    int getEquipItemBoxID(int equip) const { return find(m_equipBoxes, equip); }
    // Scales `value` by Judgment.Min and Judgment.Max and drops the fraction: 333 at 8000 gives
    // 266.
    void getJudgmentRange(int value, int& low, int& high) const;

    // Talk and friends
    struct ChatLimits : table::Groups {
        // These groups register with the Groups base of Chat, not with that of CGlobalConfig, so
        // loadData has to call Chat.readGroups on the <Chat> element. Without a <Global> element
        // the count stays 20; a <Global> that lacks max_store_count makes it 0.
        GROUP_OR_0(Global, (int, 20) max_store_count);
        GROUP_OR_0(League, (int, 20) max_store_count);
        GROUP_OR_0(Personal, (int, 30) max_keep_days, (int, 50) max_store_count);
        GROUP_OR_0(Block, (int, 50) max_count);
        GROUP_OR_0(Contact, (int, 50) max_count);
    } Chat;
    GROUP(GlobalChatLvLimit, (int) lv);
    GROUP(GlobalSpeaker, (int) ItemID, (int) Cost);
    GROUP(GlobalSpeaker1, (int) ItemID, (int) Cost);
    // Filled in two passes: first from the attributes of <ShareCd>, then from those of its child
    // elements.
    GROUP(ShareCd, (int) share_union_cd, (int) share_kingdom_cd, (int, 5) share_monsearch_cd);
    GROUP(
        GameFriend, (int, 100) max, (int, 10) level, (int, 100) invite, (int, 10) min_level, (int, 15) vip,
        (int, 30) send, (int, 30) get, (int, 1) searchCD, (Items<int>) levelInterval);
    GROUP(GroupChat, (int, 5) group_max, (int, 30) member_max, (int, 24) name_length, (int, 600) leave_time);
    GROUP(FB, (int) CityLv, (int) Reward);
    GROUP(FirstBind, (int) Gold);

    // Marches and the map
    GROUP(BattleTime, (float) castle, (float) dominion);
    GROUP(Time, (int, 60) time_slot);
    GROUP(AttackMonster, (float) Speed);
    GROUP(IronCollectionLV, (int) LVRatio);
    GROUP(CrystalCollectionLV, (int) LVRatio);
    GROUP(attack_army, (int) BaseNum, (int) Soldiers, (int) DefendNum);
    GROUP(maxarmy, (float, 1) armyrate);
    // The presence of this element also decides whether the values of Migrate are kept.
    GROUP(MoveServer, (Exact<Items<NumberValue64>>) ResLimit, (int, 10) PowerRank);
    // Back to its defaults when the file has no <MoveServer>, even if <Migrate> itself is there.
    GROUP(Migrate, (int) Time, (int) CastleLevel, (int) MigrateTimeCD);
    GROUP(ServerMigrate, (int) ItemId, (int) ShopId, (int, 417) ClientItemid_1, (int, 418) ClientItemid_2);
    GROUP(RandomMoveCastle, (int) ItemId);
    GROUP(RebelsConfig, (int) LimitTimes, (int) ReflushTime);
    GROUP(RebelsPVEDefendProtect, (int) Rate);
    GROUP_OR_0(PVE, (int) MaxPoint, (int) PointTime, (int) PointValue, (int) ProtectRate, (int) PveTimes);
    GROUP(anubis, (int) anubistimes);
    // A fraction here, ten-thousandths in the file: 1000 there is 0.1.
    double ArmyRate = 0.1; // <CityDefend>
    // Holds positive ids only. Rows that repeat an id are read into the same entry.
    std::map<int, SecrectMonsterInfo> SecrectMonster;
    std::vector<BlackBlockRect> BlackBlock; // tiles that nobody may take
    // Never null, as it points to a member; it stays valid as long as the config does.
    const SpyInfoCfg* getSpyInfoCfg() const { return &m_spy; }
    // Null for a level without a row, unlike getResourceWeight, which gives 0 for an unknown type.
    const int* getCastleDefendProtect(int level) const;
    int getResourceWeight(int type) const { return find(m_resourceWeights, type); }
    const SecrectMonsterInfo* getSecrectMonster(int id) const;

    // Leagues, dominions and wars between servers
    int Gold_cost = 500; // of declaring a league war: <GoldoCost><Gold .../></GoldoCost>
    GROUP(LeagueInviteBroadcastCost, (int) Cost);
    GROUP(LeagueJoinOrCreate, (int) Reward);
    GROUP(LeagueColor, (int, 10) Top);
    GROUP(LeagueHonor, (int) help, (int) maxhelp);
    GROUP(Alliance, (int) BaseNum, (int) IncreaseNum);
    GROUP(Alliance_territory, (int) ID);
    GROUP(BaseOwnerDominionCount, (int, 1) Value);
    // Each default is one hour.
    GROUP(BuildDefendTime, (int, 3600) DefendTime, (int, 3600) DefendCDTime, (int, 3600) OccupyDefendCDTime);
    GROUP(DominionBuildupTime, (int) Time1, (int) Time2, (int) Time3);
    GROUP(WorldChampionTime, (int) Time1, (int) Time2, (int) Time3);
    GROUP(CastleBuildupTime, (int) Time1, (int) Time2, (int) Time3, (int) Time4);
    GROUP(OfficialAppointment, (int) AppointmentTime);
    GROUP(
        DominionAction, (int, 20) CannonAttackTime, (Commas<Items<int>>) NoticeTime,
        (NumberValues) KingReward);
    // GetDominionScore picks among these by level, 1 to 3, and gives 0 for other levels.
    GROUP(Dominion_point, (int) Dominion_lv1_point, (int) Dominion_lv2_point, (int) Dominion_lv3_point);
    // INT_MAX stands for no limit. A missing attribute and a kind unknown to
    // getBuildupWaveLimitCount therefore come out the same.
    GROUP(
        Overlord, (int, INT_MAX) Rally, (int, INT_MAX) WorldRally, (int, INT_MAX) PlayerRally,
        (int, INT_MAX) DominionRally, (int, INT_MAX) AllianceRally);
    GROUP(Kingdomexpedition, (int) ID, (int) matchbegintime, (int) protectionTime);
    // The defaults of Tradetime and Traderefresh are seven days, that of Marketrefresh is two
    // hours.
    GROUP(
        Trade, (int, 5) ProductNumber, (int, 3600) ProductTime, (int, 4) LeaguePower,
        (int, 7200) Marketrefresh, (int, 5) Plunderednum, (int, 5) plundernum, (int, 1000) plunderpercentage,
        (int, 5000) Tradesacred, (int, 604800) Tradetime, (int, 604800) Traderefresh, (int, 500) Speed,
        (int) Cost, (int, 30) teammaxnum, (int) Territorytradetime, (int) Guildtime);
    int GetDominionScore(int level) const;
    int getBuildupWaveLimitCount(int kind) const; // 1 to 5

    // Captured lords
    GROUP(
        prison, (int) Catchlordlevel, (int) Catchbuildlevel, (int) buildbufflevel, (int) Rewardgoldcoins,
        (int) Minload, (int) Keyitem, (int) tax, (int) ransom_3, (int) ransom_4, (int) ransom_5,
        (int) reward_3, (int) reward_4, (int) reward_5, (Commas<Items<int>>) Catchbuff,
        (int) PunishmentTimes);
    // The `att` of the first row whose range holds the level, or 0 when none does.
    int getPrisonAtkBound(int level) const;
    const std::vector<PrisonAtkBouns>& getPrisonAtkBounds() const { return m_prisonBonuses; }
    // Picks reward_3, reward_4 or reward_5 of `prison`; steps outside 3 to 5 give 0.
    int getRewardUpValue(int step) const; // 3 to 5
    int getRansomUpValue(int step) const;

    // Events
    GROUP(CycleActionLimit, (int) Lv);
    // The default is five days.
    GROUP(CycleActionShow, (int, 432000) time);
    GROUP(CycleSurplusTime, (int) time);
    GROUP(EmpireActivity, (int) ID);
    GROUP(invasion, (int) ID, (int) numbertimes, (Full<Items<NumberValue>>) ItemID);
    GROUP(SecretGambling, (int) lv, (int) ordinary, (int) Fulleffort, (int) currency, (int) Fulleffort_vip);
    GROUP(
        Secret, (int) actionforce, (int) timeinterval, (int) autorecovery, (int) secretitemid1,
        (int) secretitemid2, (int) collectioncost, (int) collectiontime);
    GROUP(Turntable, (int) lucky);
    GROUP(SignActivity, (NumberValues) Reward);
    GROUP(PlayerReturnreward, (NumberValues) Reward, (NumberValues) Reward2);
    GROUP(EmperorPack, (int) PackType, (int) IndexStoreID);
    GROUP(
        HangUp, (int) MinReward, (int) MaxReward, (int) HangTime, (int) times, (int) minpower, (int) maxpower,
        (int) item1, (int) item2, (float, 3) frequency, (int, 5) drop);
    // By the ID of each child of <GuideReward>; a repeated ID replaces the earlier reward.
    std::map<int, NumberValues> GuideReward;
    // Null when `multiple` lies below the MultipleMin of every row.
    const HangUpDifficultyInfo* getHangUpDifficulty(int multiple) const;

    // Shops and packs
    GROUP(FirstCharge, (int) ID);
    // RefreshMaxTimes is 1 only while the whole element is absent; a <CamelShop> without that
    // attribute makes it 0.
    GROUP_OR_0(
        CamelShop, (int) RefreshFreeTimes, (int) RefreshBaseCost, (int) RefreshIncrementCost,
        (int) RefreshMaxCost, (int, 1) RefreshMaxTimes, (int) DeviationTime);
    GROUP(CastleFund, (int) castle, (float) originalprice, (float) price, (int) rebate);
    GROUP(LuckGift, (int) ItemId);
    GROUP(PermanentBuildPackage, (int) ID);
    GROUP(luxury_reward, (int) ID);
    GROUP(LuckyShop, (int) ID);
    GROUP(vipgift, (int) show);
    GROUP(SmallChargePackage, (Commas<Items<int>>) ID, (Full<Items<NumberValue>>) rewardfree);
    GROUP(
        SpeedPackage, (Commas<Items<int>>) build, (Commas<Items<int>>) technology,
        (Commas<Items<int>>) conscription, (Commas<Items<int>>) treatment);
    // Not null even without a <Subscription> element, so callers must look at the fields to see
    // whether there is a pack.
    const SubcriptionPackInfo* getSubcriptionPackInfo() const { return &m_subscription; }
    // Clears `effects` first, so nothing the caller collected there before survives.
    void getSubscriptionBuffEffectIDs(std::vector<int>& effects) const;
    const SVersionControlInfo* GetVersionControlInfo(int id) const;

private:
    // A stored 0 and a missing key look the same to the caller.
    static int find(const std::map<int, int>& values, int key); // 0 when there is none
    SpyInfoCfg m_spy;
    SubcriptionPackInfo m_subscription;
    // In file order, which settles overlapping ranges.
    std::vector<PrisonAtkBouns> m_prisonBonuses;
    // In file order, which has to run from the highest MultipleMin down.
    std::vector<HangUpDifficultyInfo> m_hangUpDifficulties;
    // Keyed by castle level, resource type and equipment id, in this order.
    std::map<int, int> m_castleProtection, m_resourceWeights, m_equipBoxes;
    std::map<int, SVersionControlInfo> m_versionControl;
};

// What a shortfall costs in gold: a curve for each kind of value, through these points.
ROW(ValueCountInfo, (int) type, (Commas<Items<int64_t>>) interval, (Commas<Items<int64_t>>) value);
struct CValueCountConfig : BaseConfig<CValueCountConfig> {
    static constexpr auto file = "resource/xml/valuecount.xml";
    // By type. After loading, `interval` and `value` of a row have the same length.
    std::map<int, ValueCountInfo> rows;
    void loadData();
    // 0 for an unknown type, an amount below 1, a curve with fewer than two points, or a segment
    // whose two ends share one interval. Past the last point the cost goes on rising or falling at
    // the last slope.
    int64_t costImpl(unsigned type, int64_t amount) const;
};
