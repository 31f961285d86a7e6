#pragma once
#include "Logic/Manager.h"

struct CMSG_ATTRIBUTE_INFO;
struct CMSG_CHANGE_SIGNATURE_RETURN;
struct CMSG_CHANGE_SKIN_RETURN;
struct CMSG_SIGNATURE_UPDATE;
struct CMSG_SYNC_SKIN_INFO;
struct CMSG_USE_SKIN_SUCESS;

// The looks of the player's castle, and what is written below it. Of each type he may wear one skin: his own, or one that
// a buff lends him for a time. Who holds a lord in his prison may write below that lord's castle, too.
class LogicSkin final : public Manager<LogicSkin> {
public:
    Signal<> skinChanged;                                         // he wears another one
    Signal<> ownedChanged;                                        // which he may wear
    Signal<uint64_t, const std::string&, bool> signatureAnswered; // whose, the text, and whether it changed
    static constexpr int kFirstOfficial = 10001;                  // of rulers; a type and a skin at once

    void init();
    void OnGameReloaded() override { m_state = {}; }
    bool requestUseSkin(int skin) const; // by the item that gives it; false: there is none
    bool requestChangeSkin(int skin) const;

    int getCurUsedSkinID() const { return m_state.worn; }
    void setCurUsedSkinID(int skin) { m_state.worn = skin; }
    int getCurUsedSkinType() const;                                             // 0: the castle as it is
    const std::map<int, int>& getCurHaveSkin() const { return m_state.usable; } // skin by type
    bool isHaveSkinByType(int type) const { return m_state.usable.contains(type); }
    bool isHaveSkinByID(int skin) const;
    void reloadCurHaveSkin();
    static int getOfficialSkin();     // that his post in a dominion gives him; 0: none
    void requestOfficialSkin() const; // the league's list may be older than his post

    // Signatures. Of type 1 the text is a captor's league and name: "ABC,Lord".
    bool requestChangeSignature(uint64_t playerId, const std::string& text) const;
    static int getChangeSingatureGold(bool own);
    static int getSingatureMaxLength(); // bytes
    static int getSingatureVipLevel();  // for his own one
    static bool isCatchLord(uint64_t playerId);
    static bool checkCanChangeLord(uint64_t playerId); // false: and the player was told
    static std::string getCatchFullName(const std::string& text);
    static std::string getCatchDefSingature(const std::string& text);
    static std::string getSignature(int type, const std::string& text); // as it is read

private:
    void onAttributes(const CMSG_ATTRIBUTE_INFO& m);
    void onChanged(const CMSG_CHANGE_SKIN_RETURN& m);
    void onOwned(const CMSG_SYNC_SKIN_INFO& m);
    void onUsed(const CMSG_USE_SKIN_SUCESS& m);
    void onSignature(const CMSG_CHANGE_SIGNATURE_RETURN& m);
    void onSignatureUpdate(const CMSG_SIGNATURE_UPDATE& m);
    struct State {
        int worn = 0;
        std::set<int32_t> owned; // for good
        std::map<int, int> usable;
    } m_state;
};

inline LogicSkin& skins()
{
    return LogicSkin::singleton();
}
