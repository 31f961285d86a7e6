#include "Logic/CGameLoad.h"

#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/PlatformImpl.h"
#include "Base/SSTimer.h"
#include "Config/Building.h"
#include "Config/Image.h"
#include "Config/Item.h"
#include "Config/Quest.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/Xml/PrevImage.h"
#include "Config/Xml/Quest.h"
#include "Config/Xml/Recharge.h"
#include "Config/Xml/Unlock.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Render/Texture.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/SystemMsg.h"

#include <tuple>

static constexpr int kMostSteps = 6;
static constexpr int64_t kFrameShareMs = 24; // leaves the login screen its time
static constexpr float kSecondsPerPercent = 0.125f;

// Frames without any message, while the user information is due
static constexpr int kFramesToNetworkTest = 180, kFramesToTimeOut = 450;

// Sub-steps of the user information
enum { kAsk, kAwait, kNetworkFailed };

void CGameLoad::init()
{
    receive(&CGameLoad::onUserInfo);
}

void CGameLoad::run()
{
    const int64_t end = wallClockMs() + kFrameShareMs;
    const auto place = [this] {
        const auto step = m_events.find(m_step);
        return std::tuple(m_step, step == m_events.end() ? 0 : step->second.subStep, m_row);
    };
    for (auto before = place();; before = place()) {
        if (loadGame()) return exit();
        const bool waits = place() == before || isThreadLoading();
        if (waits || m_step > kLoadSetupUserInfo || wallClockMs() >= end) return;
    }
}

void CGameLoad::onExit()
{
    m_countsMessages = false;
    m_messages = m_quietFrames = 0;
    m_pictures = std::make_shared<int>(0);
    for (const auto& preload : m_preloads) // the city holds them now
        if (!preload.isKept) m_keptPictures.erase(preload.picture);
    game().loginLeft();
}

void CGameLoad::reset()
{
    m_step = m_row = 0;
    m_isFinished = m_hasUserInfo = m_countsMessages = false;
    m_messages = m_quietFrames = 0;
    game().setMsgRunState(false); // messages wait until there are managers for them
    const auto save = [](int&) {
        CSystemEnvironment::singleton().saveLacolFile();
        return true;
    };
    registerLoad(
        kLoadSetupLogic, [this](int& subStep) { return loadLogic(subStep); }, 28, 59);
    registerLoad(kLoadSetupSave, save, 60, 61);
    registerLoad(
        kLoadSetupTown, [this](int& subStep) { return loadTown(subStep); }, 62, 63);
    registerLoad(
        kLoadSetupUserInfo, [this](int& subStep) { return loadMsgRecComplete(subStep); }, 65, 99);
    began();
}

void CGameLoad::registerLoad(int number, Step step, float startPercent, float endPercent)
{
    if (number > kMostSteps) return;
    const auto [event, isNew] =
        m_events.try_emplace(number, LoadEvent{std::move(step), 0, startPercent, endPercent});
    if (!isNew) event->second.subStep = 0;
}

void CGameLoad::onMsg(uint16_t)
{
    if (!m_countsMessages) return;
    ++m_messages;
    m_quietFrames = 0;
}

bool CGameLoad::loadGame()
{
    if (m_step == 0) {
        m_step = kLoadSetupStart;
        game().percentReached(25);
    } else if (m_step <= kLoadSetupUserInfo) {
        executeLoadData();
    } else if (!m_isFinished) {
        m_isFinished = true;
        game().percentReached(100);
        onComplete();
    } else {
        game().SetGameState(E_Game_State::InGame);
        game().setLoginState(E_LoginState_Complete);
        return true;
    }
    return false;
}

void CGameLoad::executeLoadData()
{
    const auto found = m_events.find(m_step);
    if (found == m_events.end()) return goOnToNext();
    LoadEvent& event = found->second;
    if (m_step == kLoadSetupUserInfo) {
        if (event.subStep == kNetworkFailed) return;
        awaitUserInfo(event);
    } else if (m_step == kLoadSetupLogic) {
        static constexpr struct {
            int subStep;
            float percent, next, seconds;
        } kParts[] = {
            {0, 29, 33, .5f}, {4, 34, 40, .75f}, {7, 41, 43, .25f}, {10, 44, 55, 1.375f}, {13, 56, 58, .25f}};
        for (const auto& part : kParts) {
            if (part.subStep != event.subStep || m_row) continue;
            game().percentReached(part.percent);
            game().percentExpected(part.next, part.seconds);
        }
    } else if (event.subStep == 0) {
        game().percentReached(event.start);
        game().percentExpected(event.end, (event.end - event.start) * kSecondsPerPercent);
    }
    if (event.step(event.subStep)) goOnToNext();
}

void CGameLoad::awaitUserInfo(LoadEvent& event)
{
    ++m_quietFrames;
    if (m_quietFrames == kFramesToNetworkTest && !PlatformImpl::singleton().isNetworkConnected()) {
        event.subStep = kNetworkFailed;
        game().onNetworkError();
    }
    if (m_quietFrames == kFramesToTimeOut) {
        game().stopTimeOut();
        game().onLoginTimeOut();
    }
    game().percentReached(std::min(event.start + float(m_messages / 3), event.end));
}

// The steps

bool CGameLoad::loadLogic(int& subStep)
{
    constexpr int kTables = 10, kManagers = 13;
    switch (subStep) {
    case 0: loadPictures(); break; // most are there
    case 2:
        if (isThreadLoading()) return false;
        break;
    case 3:
        if (addNextSheet()) return ++m_row, false;
        m_row = 0;
        break;
    case 4:
        TextConfigManager::singleton().initFromFile(
            TextConfigManager::Main, CSystemEnvironment::singleton().getCurLanguage());
        break;
    case 5:
        CImagePathConfig::singleton();
        ItemConfig::singleton();
        break;
    case 7: CLogicStateManager::singleton(); break;
    case kTables:
        if (makeTables(m_row++)) return false;
        m_row = 0;
        break;
    case kManagers:
        if (makeManagers(m_row++)) return false;
        m_row = 0;
        return true;
    }
    ++subStep;
    return false;
}

void CGameLoad::loadPictures()
{
    m_preloads.clear();
    for (const auto* row : PrevImageXml::singleton().getDataArr())
        m_preloads.push_back({row->plistName, row->aName, row->permanent == 1});
    m_pictures = std::make_shared<int>(0);
    for (const auto& preload : m_preloads) {
        if (preload.picture.empty()) continue;
        ++*m_pictures;
        TextureCache::singleton().load(
            preload.picture, [this, preload, pictures = m_pictures](Ref<Texture> texture) {
                --*pictures;
                const bool isOver = pictures != m_pictures; // that login
                if (!isOver || preload.isKept) m_keptPictures[preload.picture] = texture;
            });
    }
}

bool CGameLoad::addNextSheet()
{
    const auto next = std::ranges::find_if(m_preloads, [](const Preload& p) { return !p.sheet.empty(); });
    if (next == m_preloads.end()) return false;
    SheetCache::singleton().addSheet(std::exchange(next->sheet, {}));
    return true;
}

bool CGameLoad::loadTown(int& subStep)
{
    switch (subStep++) {
    case 0:
        Unlock_lvXml::singleton();
        Plot_quest_newXml::singleton();
        CDailyTaskRewardConfig::singleton();
        break;
    case 1:
        Recharge_rewardXml::singleton();
        CGiftPackConfig::singleton();
        break;
    case 2: CBuildingAreaConfig::singleton(); break;
    case 3: mainUIDue(); break;
    case 4: cityDue(); return true;
    }
    return false;
}

bool CGameLoad::loadMsgRecComplete(int& subStep)
{
    if (subStep == kAsk) {
        game().setMsgRunState(true);
        m_messages = m_quietFrames = 0;
        m_countsMessages = true;
        subStep = kAwait;
        if (!PlatformImpl::singleton().isNetworkConnected()) {
            subStep = kNetworkFailed;
            game().onNetworkError();
            return false;
        }
        game().setLoginState(E_LoginState_UserInfo);
        const auto& edition = *CUrlConfig::singleton().getGameInfo();
        send(CMSG_USERINFO_REQUEST{
            .playerId = GetMainPlayer()->getQoxID(),
            .language = uint8_t(CSystemEnvironment::singleton().getCurLanguage()),
            .gameId = edition.gameId,
            .clientVersion = uint32_t(edition.clientVersion),
        });
        return false;
    }
    if (subStep != kAwait || !m_hasUserInfo) return false;
    m_countsMessages = false;
    m_messages = m_quietFrames = 0;
    return true;
}

void CGameLoad::onUserInfo(const CMSG_USERINFO_RETURN& m)
{
    m_hasUserInfo = true;
    GetMainPlayer()->setReConnectToken(m.reConnectToken);
    game().onUserInfoComplete();
}

void CGameLoad::onComplete()
{
    each([](IGameLoadListener& listener) { listener.onComplete(); });
    send(CMSG_SYN_SERVER_TIME{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});

    enum { kFirstReward = 2, kFirstTaken = 4, kIsBound = 8, kSecondReward = 16, kSecondTaken = 32 };
    const int64_t flags = GetMainPlayer()->getExtraAttr(kExtraAccountFlags);
    std::vector<int> pages;
    if ((flags & kFirstReward) && !(flags & kFirstTaken)) pages.push_back(0);
    if ((flags & kSecondReward) && !(flags & kSecondTaken)) pages.push_back(1);
    if (!pages.empty() && !game().isInTutorial()) oldPlayerPagesDue(pages);

    auto& accounts = AuthManager::singleton();
    const bool isGuest = accounts.getLoginType() == kLoginDevice && !accounts.isFirstBindAccountSuccess();
    if ((flags & kIsBound) || isGuest) return;
    send(CMSG_RECEIVE_FIRST_BIND_REWARD{});
    accounts.setBindAccountSuccessFlag(false);
}

MADE_HERE(CGameLoad);
