#pragma once
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"

// Whose envelope it is; of one in the chat the line tells it.
struct SShownEnvelope {
    uint64_t giftId = 0;
    bool isOwn = false; // from the list of the player's own: in the chat he may take a share, too
    uint64_t senderId = 0;
    std::string sender = {}, league = {}, message = {};
    int head = 0;
};

class RedEnvelopesInfoUICell final : public IBaseUIComponent {
public:
    RedEnvelopesInfoUICell() : IBaseUIComponent("ui/red_envelopes_detail_cell.csb") {}
    void show(const LuckyGiftInfo& receiver, int row);
};

// One red envelope: to be opened, or who has got what.
class RedEnvelopesInfoUI final : public UniqueDialog<RedEnvelopesInfoUI, SShownEnvelope> {
public:
    RedEnvelopesInfoUI() : UniqueDialog({.layout = "ui/red_envelopes_info.csb", .level = 12}) {}
    void bindController() override;
    void initData(const SShownEnvelope& envelope) override;

private:
    bool isKings() const { return data.giftId == CONST_LUCKYGIFT_KING_ID; }
    void initSenderUI();
    void refreshDetail();
    void receive();
    static void tellShare(uint64_t envelope);
    LongList<RedEnvelopesInfoUICell, LuckyGiftInfo> m_receivers{ui, "m_pListViewRecords"};
    enum class Lid { Still, Moves, Answered } m_lid = Lid::Still; // what has come shows when it is up
};
