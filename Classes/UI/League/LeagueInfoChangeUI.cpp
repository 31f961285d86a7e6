#include "UI/League/LeagueInfoChangeUI.h"

#include "Base/WordFilters.h"
#include "Config/Language.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kField{"m_pTextFieldEdit"};

// A field follows what the league has, which another officer may change, until the player types something else.
static void showTold(TextField* field, std::string& told, const std::string& now)
{
    if (field && field->getText() == std::exchange(told, now)) field->setText(now);
}

// Any setting

void LeagueInfoChangeCell::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnShrink", [this] { setOpen(!m_isOpen); });
    bindCellCtrl();
}

void LeagueInfoChangeCell::initController()
{
    m_size = getContentSize();
    setOpen(false);
}

void LeagueInfoChangeCell::setOpen(bool open)
{
    m_isOpen = open;
    ui.show("Panel_all", open);
    ui.show("m_pButton_On", open);
    ui.show("m_pButton_Off", !open);
    constexpr float kTitle = 92;
    setContentSize({m_size.w, open ? m_size.h - m_unused : std::min(kTitle, m_size.h)});
}

void LeagueInfoChangeCell::setUnused(float height)
{
    m_unused = height;
    if (m_isOpen) setOpen(true);
}

void LeagueInfoChangeCell::showCost(Name<TextHolder> name, const NumberValue& cost)
{
    follow(*this, [this, name, cost] { showPrice(ui, name, cost); });
}

void LeagueInfoChangeCell::clearWhenChanged(ELeagueAttrType type)
{
    listen(leagues().attributeChanged, [this, type](int changed) {
        const SLeagueInfo& league = leagues().getLeague();
        const std::string& name = type == ELeagueAttrType::LeagueName ? league.leagueName : league.shortName;
        TextField* field = ui.find(kField); // he may write of another one by now
        if (changed == int(type) && field && ui.typed(kField) == name) field->setText("");
    });
}

// What it says

void LeagueInfoChangeCellDeclaration::bindCellCtrl()
{
    ui.localise("m_pTextEdit", "m_pTextSave");
    if (TextField* field = ui.input(kField))
        limitBytes(*field, LeagueDataManager::kMaxDeclaration, [this] { updateLimitText(); });
    const auto update = [this](int) {
        showTold(ui.find(kField), m_told, leagues().getLeague().declaration);
        updateLimitText();
    };
    update(0);
    listen(leagues().attributeChanged, update);
    ui.click("m_pButtonSave", [this] {
        const std::string text = CKeyWords::singleton().filtrateKeywords(ui.typed(kField));
        if (const char* wrong = leagues().checkDeclaration(text)) return CSystemTip::showTid(wrong);
        if (!leagues().may(LeagueRight::ChangeDeclaration)) return tellNoRight();
        if (TextField* field = ui.find(kField)) field->setText(text); // as everybody will read it
        updateLimitText();
        leagues().reqSendDeclaration(text);
    });
}

void LeagueInfoChangeCellDeclaration::updateLimitText()
{
    const TextField* field = ui.find(kField);
    const std::string text = field ? field->getText() : "";
    ui.text("m_pTextLimitation", own, lettersLeft(text, LeagueDataManager::kMaxDeclaration));
}

// Whom it takes

void LeagueInfoChangeCellRecruit::bindCellCtrl()
{
    ui.localise(
        "Button_save", "m_pTextDesc", "m_pTextDesc_1", "m_pTextLevel", "m_pTextPower", "m_pTextLimitTitle");
    const auto limit = [this](Name<TextField> name, int64_t least, int64_t most) {
        if (TextField* field = ui.input(name))
            typeNumber(*field, [this, field, least, most](int64_t number) {
                field->setText(std::to_string(std::clamp(number, least, most)));
                updateSave();
            });
    };
    limit("TextField_level", 1, kMaxLevel);
    limit("TextField_power", 0, INT64_MAX);
    ui.click("m_pButtonOn", [this] { setOpenToAll(false); });
    ui.click("m_pButtonOff", [this] { setOpenToAll(true); });
    ui.click("Button_save", [this] { save(); });
    listen(leagues().attributeChanged, [this](int type) {
        type == int(ELeagueAttrType::AutoJoin) ? updateInfo() : updateLimits();
    });
    updateInfo();
}

void LeagueInfoChangeCellRecruit::updateInfo()
{
    const SLeagueInfo& league = leagues().getLeague();
    ui.show("m_pButtonOn", league.autoJoin);
    ui.show("m_pButtonOff", !league.autoJoin);
    ui.show("m_pTextDesc", league.autoJoin);
    ui.show("m_pTextDesc_1", !league.autoJoin);
    ui.show("Panel_conditions", !league.autoJoin);
    updateLimits();
    const Node* conditions = ui.find(Name<>("Panel_conditions"));
    setUnused(conditions && league.autoJoin ? conditions->getContentSize().h : 0);
}

static std::string limitOf(ELeagueAttrType type)
{
    const SLeagueInfo& league = leagues().getLeague();
    return type == ELeagueAttrType::JoinPowerLimit
        ? std::to_string(league.joinPowerLimit)
        : std::to_string(std::max<int64_t>(1, league.joinLevelLimit)); // 0 is no limit, too
}

void LeagueInfoChangeCellRecruit::updateLimits()
{
    for (Limit& limit : m_limits)
        showTold(ui.find(limit.field), limit.told, limitOf(limit.type));
    updateSave();
}

bool LeagueInfoChangeCellRecruit::isTyped(const Limit& limit)
{
    const TextField* field = ui.find(limit.field);
    return field && !field->getText().empty() && field->getText() != limit.told;
}

void LeagueInfoChangeCellRecruit::updateSave()
{
    ui.allow("Button_save", std::ranges::any_of(m_limits, [this](auto& limit) { return isTyped(limit); }));
}

void LeagueInfoChangeCellRecruit::setOpenToAll(bool open)
{
    if (!leagues().may(LeagueRight::ChangeRecruiting)) return tellNoRight();
    leagues().setLeagueAutoEnter(open);
    if (open) {
        leagues().setLeagueNumberValue(ELeagueAttrType::JoinLevelLimit, 1);
        leagues().setLeagueNumberValue(ELeagueAttrType::JoinPowerLimit, 0);
    }
    updateInfo();
}

void LeagueInfoChangeCellRecruit::save()
{
    if (!leagues().may(LeagueRight::ChangeRecruiting)) return tellNoRight();
    std::map<ELeagueAttrType, std::string> wanted; // and nothing that another officer may just have changed
    for (const Limit& limit : m_limits)
        if (isTyped(limit)) wanted[limit.type] = ui.find(limit.field)->getText();
    for (const auto& [type, number] : wanted)
        leagues().setLeagueNumberValue(type, std::strtoull(number.c_str(), nullptr, 10));
    updateInfo();
    const auto stands = [](const auto& limit) {
        return leagues().isAgreed(limit.first) && limitOf(limit.first) == limit.second;
    };
    whenProven(
        [=] { return std::ranges::all_of(wanted, stands); }, [] { showTip({.textId = "guild_saved"}); });
}

// Its names

void LeagueInfoChangeCellGuildName::bindCellCtrl()
{
    const auto& cost = LeagueConfigManager::singleton().rename_cost;
    ui.localise("m_pTextDesc1", "m_pTextDesc2", "m_pButtonText");
    showCost("m_pTextGuildnamenum", cost);
    clearWhenChanged(ELeagueAttrType::LeagueName);
    if (TextField* field = ui.input(kField)) limitBytes(*field, LeagueDataManager::kMaxName);
    ui.click("m_pButton", [this, cost] {
        const std::string name = ui.typed(kField);
        if (const char* wrong = leagues().checkName(name)) return CSystemTip::showTid(wrong);
        askToPay("guild_info_guildname_check_gold", cost, whileInLeague(), [name] {
            if (!leagues().may(LeagueRight::ChangeName)) return tellNoRight();
            leagues().reqRename(name);
        });
    });
}

void LeagueInfoChangeCellAbbreviation::bindCellCtrl()
{
    const auto& cost = LeagueConfigManager::singleton().rename_short_cost;
    ui.localise("m_pTextDesc1", "m_pTextDesc2", "m_pTextBtn");
    showCost("m_pTextAbbrevianum", cost);
    clearWhenChanged(ELeagueAttrType::ShortName);
    if (TextField* field = ui.input(kField)) field->setMaxLength(3); // others are told what it takes
    ui.click("m_pButtonAbbr", [this, cost] {
        const std::string name = ui.typed(kField);
        if (const char* wrong = leagues().checkShortName(name)) return CSystemTip::showTid(wrong);
        askToPay("guild_info_abbreviation_check_gold", cost, whileInLeague(), [name] {
            if (!leagues().may(LeagueRight::ChangeShortName)) return tellNoRight();
            leagues().reqRenameShortName(name);
        });
    });
}

// Its language

namespace {
class LeagueLanguageCell final : public IBaseUIComponent {
public:
    LeagueLanguageCell() : IBaseUIComponent("ui/system_language_list.csb") {}
    void bindController() override
    {
        ui.click("Panel_1", [this] {
            if (!leagues().may(LeagueRight::ChangeLanguage)) return tellNoRight();
            leagues().setLanguage(m_language);
        });
        listen(leagues().attributeChanged, [this](int) { mark(); });
    }
    void show(const LanguageData* language, int row)
    {
        m_language = language->key;
        ui.text("m_pTextsetting_lang", language->name);
        ui.show("m_pimgsetting_lang_1", row % 2 == 0);
        ui.show("m_pimgsetting_lang_2", row % 2 == 1);
        mark();
    }

private:
    void mark()
    {
        if (CheckBox* box = ui.find(Name<CheckBox>("m_pCheckSel")))
            box->showSelected(int(leagues().getLeague().language) == m_language);
    }
    int m_language = 0;
};
} // namespace

void LeagueInfoChangeCellGuildLanguage::bindCellCtrl()
{
    ui.localise("m_pTextDesc");
    for (int row = 0; const LanguageData* language : CLanguageConfig::singleton().getAllSequenceData())
        m_languages.add<LeagueLanguageCell>(language, row++);
}

// The screen

LeagueInfoChangeUI::LeagueInfoChangeUI()
    : UniqueDialog({.layout = "ui/alliance_change.csb", .directClose = true})
{
    leagues().onQueryLeagueMemberInfo();
}

LeagueInfoChangeUI::~LeagueInfoChangeUI()
{
    leagues().onLeaguePanelClose();
}

void LeagueInfoChangeUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(leagues().left, [this] { closeUI(); });
}

void LeagueInfoChangeUI::initControls()
{
    using enum LeagueRight;
    if (leagues().may(ChangeDeclaration)) m_settings.add<LeagueInfoChangeCellDeclaration>();
    if (leagues().may(ChangeRecruiting)) m_settings.add<LeagueInfoChangeCellRecruit>();
    if (leagues().may(ChangeName)) m_settings.add<LeagueInfoChangeCellGuildName>();
    if (leagues().may(ChangeShortName)) m_settings.add<LeagueInfoChangeCellAbbreviation>();
    if (leagues().may(ChangeLanguage)) m_settings.add<LeagueInfoChangeCellGuildLanguage>();
}
