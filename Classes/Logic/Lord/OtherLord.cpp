/*
 * Turns the record of another player that CUserManager keeps into an OtherLord, giving the
 * numbered values names and narrowing many of them to int.
 */
#include "Logic/Lord/OtherLord.h"

#include "Logic/CUserManager.h"

OtherLord OtherLord::now()
{
    const ExtraAttributeData& told = CUserManager::singleton().getOtherAttr();
    OtherLord lord{
        .playerId = told.playerId,
        .name = told.name,
        .leagueName = told.infoText1,
        .leagueShortName = told.infoText2,
        .leagueId = uint64_t(told.leagueId),
        .serverId = int(told.serverId),
        .figure = told.lordSkin,
        .portrait = int(told.infoValue5),
        .level = int(told.infoValue1),
        .exp = int(told.infoValue2),
        .castleLevel = int(told.infoValue4),
        .title = told.infoValue6,
        .power = told.infoCount1,
        .kills = told.infoCount2,
        .dominion = int(told.infoValues[8]),
        .post = int(told.infoValues[9]),
        .leagueFlag = int(told.infoValues[10]),
        .language = told.infoFlag,
        .signatureType = told.signatureType,
        .signature = told.signature};
    // deeds has 8 places, so it takes infoValues 0 to 7; the values 8 to 10 are dominion, post and
    // leagueFlag above.
    std::copy_n(told.infoValues.begin(), lord.deeds.size(), lord.deeds.begin());
    // An entry whose entryValue1 is 0 is left out, so a piece must be found by its slot and not by
    // its position in the list.
    for (const auto& piece : told.entries)
        if (piece.entryValue1)
            lord.equipment.push_back(
                {piece.entryFlag,
                 int(piece.entryValue2),
                 {int(piece.entryValue3), int(piece.entryValue4), int(piece.entryValue5),
                  int(piece.entryValue6)}});
    return lord;
}
