#pragma once
#include "Protocol/League/LeagueLatestMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"

// What a piece of news says, and where a tap on it leads.
struct SLeagueNews {
    TextInfo text;
    std::string icon;
    std::function<void()> go;
    std::string background = {}; // empty: that of the layout
};
SLeagueNews getTextInfo(const LeagueLatestInfo& news);

// A line of the list: a piece of news, or the time above those of a minute.
class LeagueMsgCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void show(const SLeagueNews& news);
    void showTime(int64_t time);

private:
    std::function<void()> m_go;
};

// What has happened in the league, the newest first.
class LeagueScrollMsgUI final : public UniqueDialog<LeagueScrollMsgUI> {
public:
    LeagueScrollMsgUI();
    void bindController() override;
    void initControls() override;

private:
    struct Row {
        LeagueLatestInfo news;
        bool isTime = false;
        bool operator==(const Row& other) const
        {
            return isTime == other.isTime && news.newsTime == other.news.newsTime &&
                news.newsType == other.news.newsType && news.newsText == other.news.newsText;
        }
    };
    void initList();
    std::vector<Row> m_rows;
    TallList<LeagueMsgCell> m_list;
};
