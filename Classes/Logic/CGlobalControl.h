#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <string>

// The switches that the server configuration sets before each login. A reload keeps them.
class CGlobalControl final : public Single<CGlobalControl> {
public:
    bool getCashShowFlag() const { return m_cashShown; }
    bool getShowGooglePraise() const { return m_ratingShown; }
    bool getOfferShowFlag() const { return m_offerShown; }
    bool getVideoOfferShowFlag() const { return m_videoOfferShown; }
    bool getLinkShowFlag() const { return m_linkShown; }
    bool getEventShowFlag() const { return m_eventShown; }
    bool getLoginShowFlag() const { return m_loginShown; }
    bool getBulletinShowFlag() const { return m_bulletinShown; }
    bool getFbLikeShowFlag() const { return m_fbLikeShown; }
    bool getActiveFlag() const { return m_eventCentreShown; }
    bool getTaskGiftFlag() const { return m_taskGift; }
    bool getFbGiftFlag() const { return m_fbGift; }
    bool getLoadData() const { return m_isLoaded; }
    bool getFunSwitch() const { return m_fansEventShown; }
    bool getCDKeySwitch() const { return m_giftCodeShown; }
    bool get3thCoinSwitch() const { return m_boundGoldPays; }
    int getEventTipFlag() const { return m_eventTip; }
    const std::string& getBulletinContent() const { return m_bulletin; }

    void setCashShowFlag(bool on) { m_cashShown = on; }
    void setShowGooglePraise(bool on) { m_ratingShown = on; }
    void setOfferShowFlag(bool on) { m_offerShown = on; }
    void setVideoOfferShowFlag(bool on) { m_videoOfferShown = on; }
    void setLinkShowFlag(bool on) { m_linkShown = on; }
    void setEventShowFlag(bool on) { m_eventShown = on; }
    void setLoginShowFlag(bool on) { m_loginShown = on; }
    void setBulletinShowFlag(bool on) { m_bulletinShown = on; }
    void setFbLikeShowFlag(bool on) { m_fbLikeShown = on; }
    void setActiveFlag(bool on) { m_eventCentreShown = on; }
    void setTaskGiftFlag(bool on) { m_taskGift = on; }
    void setFbGiftFlag(bool on) { m_fbGift = on; }
    void setLoadData(bool on) { m_isLoaded = on; }
    void setFunSwitch(bool on) { m_fansEventShown = on; }
    void setCDKeySwitch(bool on) { m_giftCodeShown = on; }
    void set3thCoinSwitch(bool on) { m_boundGoldPays = on; }
    void setEventTipFlag(int value) { m_eventTip = value; }
    void setBulletinContent(const std::string& text) { m_bulletin = text; }

    // The maintenance, as texts in UTC: 2024-03-15 10:00:00. Their times are 0 when they say nothing.
    const std::string& getMaintainStartTime() const { return m_maintainStart; }
    const std::string& getMaintainEndTime() const { return m_maintainEnd; }
    void setMaintainStartTime(const std::string& text) { m_maintainStart = text; }
    void setMaintainEndTime(const std::string& text) { m_maintainEnd = text; }
    int64_t getMaintainStartTimeInt() const { return parseMaintainTime(m_maintainStart); }
    int64_t getMaintainEndTimeInt() const { return parseMaintainTime(m_maintainEnd); }
    static int64_t parseMaintainTime(const std::string& text);

private:
    bool m_cashShown = false, m_ratingShown = false, m_offerShown = false, m_videoOfferShown = false,
         m_linkShown = false, m_eventShown = false, m_loginShown = false, m_bulletinShown = false,
         m_fbLikeShown = false, m_eventCentreShown = false, m_taskGift = false, m_fbGift = false,
         m_isLoaded = false;
    bool m_fansEventShown = true, m_giftCodeShown = true, m_boundGoldPays = true;
    int m_eventTip = 0;
    std::string m_bulletin, m_maintainStart, m_maintainEnd;
};
