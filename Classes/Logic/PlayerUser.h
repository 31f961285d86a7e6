#pragma once
#include "Base/Listening.h"
#include "Protocol/Account/AttributeNumbers.h"
#include "Protocol/Elements.h"

#include <map>
#include <string>
#include <unordered_map>

struct SAccountLogin;

enum EffectType { kEffectFreeBuildingTime = 110, kEffectMoreMarches = 111, kEffectVigourSpeed = 115 };

class Player {
public:
    virtual ~Player() = default;
    int64_t getValue(int attribute) const { return find(m_attributes, attribute); } // 0 when it is not known
    void setValue(int attribute, int64_t value);
    int64_t getFoodNum() const { return getValue(kAttrFood); }
    int64_t getWoodNum() const { return getValue(kAttrWood); }
    int64_t getIronMineNum() const { return getValue(kAttrIron); }
    // What he can spend: orders without an answer take their part, or he would spend it twice.
    int64_t getResValue(int attribute) const;
    static bool compareResCostType(int one, int other) { return one == other; }

    const std::string& getName() const { return m_name; }
    void setName(const std::string& name) { m_name = name; }
    bool isGM() const { return m_isGM; }
    void setGM(bool isGM) { m_isGM = isGM; }
    void setSignature(int type, const std::string& text) { m_signatureType = type, m_signature = text; }
    const std::string& getSignatureText() const { return m_signature; }
    int getSignatureType() const { return m_signatureType; }
    int64_t getRegiesterTime() const { return m_registerTime; } // seconds
    void setRegiesterTime(int64_t sec) { m_registerTime = sec; }

protected:
    void hold(const std::vector<NumberValue>& costs);
    using Values = std::unordered_map<int, int64_t>;
    static int64_t find(const Values& values, int number);

private:
    struct Promise {
        NumberValue cost;
        int64_t sinceMs;
        bool isAwaited() const;
    };
    Values m_attributes;
    std::vector<Promise> m_promises;
    std::string m_name, m_signature;
    bool m_isGM = false;
    int m_signatureType = 0;
    int64_t m_registerTime = 0;
};

// Who plays: the account of the present login, and what the server tells about the player. A reload keeps it; the next
// login replaces it, and another account's begins with nothing.
class PlayerUser final : public Single<PlayerUser>, public Player, Listening {
public:
    static constexpr bool kMadeInOwnFile = true;
    using Effects = std::map<int32_t, int32_t>; // by effect id; percentages in ten-thousandths
    Signal<> bindChanged;
    Signal<int> spendableChanged;           // of that attribute: an order has taken its part, or it got lost
    Signal<int, int64_t> extraAttrStored;   // number, value; from the server or the game's own
    Signal<const Effects&> effectsReceived; // the server's, as far as they are new

    void init();
    void promise(const std::vector<NumberValue>& costs); // an order went out that takes so much

    // The account
    void setLoginID(int64_t id, bool isGuest) { (isGuest ? m_guestId : m_loginId) = id; }
    int64_t getLoginID(bool isGuest) const { return isGuest ? m_guestId : m_loginId; }
    void setInputID(int64_t id) { m_inputId = m_guestId = id; } // typed in, for tests
    int64_t getInputID() const { return m_inputId; }
    uint64_t getQoxID() const; // of the account that plays
    bool isSelf(uint64_t playerId) const { return playerId == getQoxID(); }
    std::string getKey(const std::string& name) const; // of a setting that is this player's own
    void setAccount(const SAccountLogin& login);       // as the account service tells it
    void changePlayer(int64_t loginId);                // the game has been reloaded, unless he plays already
    const std::string& getAccessKey() const { return m_accessKey; } // a secret, like the token: never logged
    void setAccessKey(const std::string& key) { m_accessKey = key; }
    int64_t getAccessTime() const { return m_accessTime; }
    void setAccessTime(int64_t sec) { m_accessTime = sec; }
    const std::string& getAccount() const { return m_account; }
    void setAccount(const std::string& name) { m_account = name; }
    int getLoginType() const { return m_loginType; }
    void setLoginType(int type) { m_loginType = type; }
    const std::string& getReConnectToken() const { return m_reConnectToken; }
    void setReConnectToken(const std::string& token) { m_reConnectToken = token; }
    bool isBind() const { return m_isBound; }
    void setBind(bool isBound);
    int getServerId() const { return m_serverId; }
    void setServerId(int id) { m_serverId = id; }

    int64_t getExtraAttr(int number) const { return find(m_extraAttributes, number); }
    void setExtraAttr(int number, int64_t value);

    // Effects: the server's, and what the game computes for itself
    int32_t getEffectValue(int effect) const;
    float getLordEffectPerValue(int effect) const { return getEffectValue(effect) / 10000.f; }
    bool isHadEffect(int effect) const { return m_effects.contains(effect); }
    bool isServerEffectSend(int effect) const { return m_serverEffects.contains(effect); }
    void setEffectInfo(const Effects& fromServer);
    void setEffectInfo(int effect, int32_t more) { m_effects[effect] += more; }
    void clearEffectInfo();                                   // all of them
    void keepServerEffects() { m_effects = m_serverEffects; } // the game computes its own anew
    // How long something takes with these effects.
    unsigned getTimeSpeed(int effect, unsigned seconds) const
    {
        return getTimeSpeed(std::vector{effect}, seconds);
    }
    unsigned getTimeSpeed(const std::vector<int>& effects, unsigned seconds) const;

    // Gold for what is missing. A kind beyond the attributes, such as time, is paid in full.
    int64_t getResourceAndTimeCost(const std::vector<NumberValue>& costs) const;
    int64_t getResourceAndTimeCost(const std::vector<NumberValue64>& costs) const;
    int64_t getResourceAndTimeCost2(const std::vector<NumberValue>& costs) const; // for all of it
    int64_t getSingleTimeCost(int kind, int64_t amount) const;
    int64_t getItemCost(const std::vector<NumberValue>& items) const;

    int getBuildingFreeTime() const; // seconds
    int getMaxMarchCount() const;
    int getHeroInQueueCount() const;
    // gold for one more attack on invaders; isOver: it can't be had
    int getAlienBuyAtkTimesCost(bool& isOver) const;
    int64_t getLeagueCoolDown() const; // seconds until the player may join a league again

private:
    int64_t m_loginId = 0, m_guestId = 0, m_inputId = 0, m_accessTime = 0;
    std::string m_accessKey, m_account, m_reConnectToken;
    bool m_isBound = false;
    int m_loginType = 0, m_serverId = 0;
    Effects m_effects, m_serverEffects;
    Values m_extraAttributes;
};

inline PlayerUser* GetMainPlayer() // never null
{
    return PlayerUser::getInstance();
}

inline bool g_bPCGuest = false; // plays on a computer with a typed id
inline bool IsPCGuest()
{
    return g_bPCGuest;
}
