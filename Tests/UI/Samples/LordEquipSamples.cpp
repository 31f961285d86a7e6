/*
 * Opens the screens for the lord's equipment, gems, materials, suits, level and skills. Nearly all
 * entries go straight to a dialog with an id or a small set of options, and so rely on pieces the
 * game already holds. Only the working smithy tells its own equipment first, through forge.
 */
#include "Logic/Lord/LogicLordEquipment.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Lord/CLordExpItemUI.h"
#include "UI/Lord/CLordSkillUI.h"
#include "UI/Lord/CLordSkillUseUI.h"
#include "UI/Lord/Equipment/CLordEquipUniqueSuit.h"
#include "UI/Lord/Equipment/LordEquipBookUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"
#include "UI/Lord/Equipment/LordEquipMatShop.h"
#include "UI/Lord/Equipment/LordEquipWarehouseUI.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Lord/Equipment/LordEquipmentGemChangeUI.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"
#include "UI/Lord/Equipment/LordEquipmentSuitListUI.h"
#include "UI/Lord/Equipment/LordMaterialForgeUI.h"

// The pieces of the local server: 1 a brass hat with a gem, worn; 8 gloves of the last step; 9 awakened boots.

static void forge(int piece, int config, int64_t seconds)
{
    // The manager must exist before the two messages below, which fill it.
    LogicLordEquipment::singleton();
    // Stored pieces are written as id and config; worn ones carry their place after the piece, so
    // 1 is in place 0 and 2 in place 1. The piece to be forged should be one of these: 7 is stored
    // here with config 101.
    tell(CMSG_LORD_EQUIP_SYN{
        .stored = {{3, 301}, {8, 320}, {9, 421}, {7, 101}}, .worn = {{{1, 102, {10601}}, 0}, {{2, 201}, 1}}});
    // The forging ends the given number of seconds from now. With forge(7, 102, 45), piece 7 is
    // under way to config 102 and has 45 seconds left.
    tell(CMSG_LORD_EQUIP_MERGE_SYN{
        .state = 1, .equipId = piece, .configId = config, .endTime = SSTimer::getServerTime() + seconds});
}

// The piece numbers must fit the list above. Piece 1 wears a single gem, so a gem is taken out of
// socket 0, while the choice of a new one is for socket 1. Entries that end in {}, true leave the
// third field, a function to clean up, empty in order to reach the fourth, which marks samples
// that depend on the sample's tables.
static const Samples s_lordEquip({
    {"lord equipment", [] { return showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = 1}); }},
    {"lord equipment with an empty place",
     [] { return showUniqueDialog<LordEquipmentChangeUI>({.slot = 3}); }},
    {"a piece of the lord", [] { return showUniqueDialog<LordEquipmentInfoUI>({.piece = 1}); }, {}, true},
    {"a piece of another lord",
     [] {
         // Another lord's piece is not among the player's own, so it is passed whole, with its
         // config and two gems, where the player's dialog takes just an id.
         return showUniqueDialog<LordEquipmentInfoOtherUI>({{5, 102, {10601, 10612}}, 0});
     },
     {},
     true},
    {"gems for a socket",
     [] { return showUniqueDialog<LordEquipmentGemChangeUI>({.piece = 1, .socket = 1}); }},
    {"taking a gem out", [] { return showUniqueDialog<CLordRemoveGemItemUI>({.piece = 1, .socket = 0}); }},
    {"armoury", [] { return showUniqueDialog<LordEquipWarehouseUI>(); }},
    {"smithy", [] { return showUniqueDialog<LordEquipForgeUI>({.config = 102}); }},
    {"smithy at work",
     [] {
         // Has to come before the dialog, which gets no config here, unlike the idle smithy above;
         // the work under way is known only from the told message.
         forge(7, 102, 45);
         return showUniqueDialog<LordEquipForgeUI>();
     }},
    {"which piece for the smithy", [] { return showUniqueDialog<LordEquipForgeReplaceUI>(7); }, {}, true},
    {"combine gems",
     [] {
         // The second member is left at its default here; the split below sets it to true and
         // opens the same dialog.
         return showUniqueDialog<LordMaterialForgeUI>({{SLordThing::Gem, 10612}});
     }},
    {"split material",
     [] {
         return showUniqueDialog<LordMaterialForgeUI>({{SLordThing::Material, 10604}, true});
     }},
    {"awakening", [] { return showUniqueDialog<LordEquipForgeUI_WakeUp>(8); }, {}, true},
    {"awakening again", [] { return showUniqueDialog<LordEquipForgeUI_WakeUp>(9); }, {}, true},
    {"what awakening may bring", [] { return showUniqueDialog<LordEquipWakeUpAttrTip>(121); }},
    {"where materials come from", [] { return showUniqueDialog<LordEquipMatShop>(); }},
    {"where steel comes from", [] { return showUniqueDialog<LordEquipMatShop>({.kind = SMatShop::Steel}); }},
    {"what a box may give", [] { return showUniqueDialog<LordEquipMatBoxInfoUI>(10671); }},
    {"lord experience", [] { return showUniqueDialog<CLordExpItemUI>(); }},
    {"lord level", [] { return showUniqueDialog<LordLevelUpUI>({.from = 12, .to = 14}); }},
    {"suits", [] { return showUniqueDialog<LordEquipmentSuitListUI>(); }},
    {"a suit", [] { return showUniqueDialog<LordEquipmentSuitInfoUI>(0); }, {}, true},
    {"suits for a troop", [] { return showUniqueDialog<TroopEquimentSuitSetUI>(); }},
    {"book of pieces", [] { return showUniqueDialog<LordEquipBookUI>(); }},
    {"books of suits", [] { return showUniqueDialog<LordEquipSuitUI>(); }},
    {"book of a suit", [] { return showUniqueDialog<LordEquipSuitBookUI>(1); }},
    {"which effect", [] { return showUniqueDialog<LordEquipFilterUI>({.condition = 2}); }},
    {"armour of the lord", [] { return showUniqueDialog<CLordEquipUniqueSuit>(); }},
    {"lord skills", [] { return showUniqueDialog<CLordSkillUI>(); }},
    {"lord skill", [] { return showUniqueDialog<CLordSkillInfoUI>(1); }},
    {"lord skills in use", [] { return showUniqueDialog<CLordSkillUseUI>(); }},
});
