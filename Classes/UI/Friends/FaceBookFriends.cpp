#include "UI/Friends/FaceBookFriends.h"

#include "App/Digest.h"
#include "Base/KeepNewestFiles.h"
#include "Engine/Core/Files.h"
#include "Engine/Net/HttpClient.h"
#include "Engine/Render/Texture.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/Friends/CSocialityManager.h"

#include <algorithm>
#include <cctype>

static constexpr size_t kMostShown = 50, kMostPictures = 200;
static constexpr char kPictures[] = "Facebook"; // a folder
static constexpr Name<CheckBox> kCheck{"m_pCheckBoxCheck"};
static constexpr Name<ImageView> kPicture{"m_pImageIconHead"};
static constexpr Name<TextField> kSearch{"m_pSearchInput"};

void FaceBookFriendCell::bindController()
{
    ui.click("m_pPanelCheckBox", [this] {
        m_row.one->selected = !m_row.one->selected;
        m_row.selected();
    });
}

void FaceBookFriendCell::show(const Row& row)
{
    m_row = row;
    ui.plain("m_pTextTopic", row.one->name);
    ui.showLong("m_pTextTopic");
    if (CheckBox* box = ui.find(kCheck)) box->showSelected(row.one->selected);
    ui.image(kPicture, "people/lord_man.png");
    showPicture();
}

// Pictures are kept under names of our own: their addresses come from outside.
void FaceBookFriendCell::showPicture()
{
    const std::string address = m_row.one->pictureUrl;
    if (address.empty()) return;
    const std::string name = std::string(kPictures) + '/' + md5(address);
    const std::string file = Files::singleton().getWritableDirectory() + name;
    if (Files::singleton().exists(file)) return loadPicture(file);
    HttpClient::singleton().send(
        {.address = address, .done = [name, file, cell = Ref(this)](const HttpResponse& response) {
             const std::vector<uint8_t> bytes(response.body.begin(), response.body.end());
             if (!response.ok || !Image::decode(bytes)) return;
             Files::singleton().write(name, response.body);
             if (cell->m_row.one->pictureUrl == response.request.address) cell->loadPicture(file);
         }});
}

void FaceBookFriendCell::loadPicture(const std::string& file)
{
    TextureCache::singleton().load(
        file, [file, one = m_row.one, cell = Ref(this)](const Ref<Texture>& texture) {
            if (texture && cell->m_row.one == one) cell->ui.image(kPicture, file);
        });
}

FaceBookFriends::FaceBookFriends(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.localise(
            "m_pBtnSearch", "m_pBtnInvite", "m_pBtnAllSel", "m_pBtnUnSel", "m_pTextMostShown",
            "m_pTextNoFriendTip");
        m_ui.input(kSearch);
        m_ui.click("m_pBtnSearch", [this] { search(); });
        m_ui.click("m_pBtnInvite", [this] { inviteSelected(); });
        m_ui.click("m_pBtnAllSel", [this] { selectAll(true); });
        m_ui.click("m_pBtnUnSel", [this] { selectAll(false); });
    });
}

void FaceBookFriends::reload()
{
    keepNewestFiles(kPictures, kMostPictures);
    if (TextField* field = m_ui.find(kSearch)) field->setText("");
    m_search.clear();
    m_next.clear();
    m_all.clear();
    m_selectsAll = m_isSearching = false;
    addFound(0);
    m_ui.hide("m_pTextNoFriendTip"); // nobody knows yet
    ++m_serial;
    request();
}

void FaceBookFriends::request()
{
    CFacebookManager::singleton().RequestInvitableFriends(
        [this](const std::string& next, const std::vector<FacebookUser>& friends, int tag) {
            if (tag == m_serial) onPage(next, friends);
        },
        m_next, m_serial);
}

void FaceBookFriends::onPage(const std::string& next, const std::vector<FacebookUser>& friends)
{
    const size_t first = m_all.size();
    m_next = next;
    for (const FacebookUser& one : friends)
        m_all.push_back(std::make_shared<FaceBookFriendData>(FaceBookFriendData{one, m_selectsAll}));
    addFound(first);
    if (m_isSearching && !m_next.empty()) request();
}

// Only a search goes on to further pages.
void FaceBookFriends::search()
{
    if (m_ui.typed(kSearch) == m_search) return;
    m_search = m_ui.typed(kSearch);
    addFound(0);
    m_isSearching = !m_next.empty();
    if (!m_isSearching) return;
    ++m_serial;
    request();
}

// "hob" finds "Old Hob", too: else he would read that there is nobody.
static bool isLike(const std::string& name, const std::string& typed)
{
    const auto small = [](unsigned char letter) { return std::tolower(letter); };
    return typed.empty() || !std::ranges::search(name, typed, {}, small, small).empty();
}

void FaceBookFriends::addFound(size_t first) // among the friends from that one on
{
    if (!first) m_shown.clear();
    const size_t before = m_shown.size();
    for (size_t i = first; i < m_all.size() && m_shown.size() < kMostShown; ++i)
        if (isLike(m_all[i]->name, m_search)) m_shown.push_back(m_all[i]);
    if (!first || m_shown.size() != before) {
        std::vector<FaceBookFriendCell::Row> rows;
        for (const FaceBookFriend& one : m_shown)
            rows.push_back({one, [this] { showSelection(); }});
        m_list.fill(rows);
    }
    m_ui.show("m_pTextMostShown", m_shown.size() == kMostShown);
    m_ui.show("m_pTextNoFriendTip", m_shown.empty());
    showSelection();
}

void FaceBookFriends::selectAll(bool selected)
{
    m_selectsAll = selected;
    for (const FaceBookFriend& one : m_all)
        one->selected = selected;
    showSelection();
}

void FaceBookFriends::showSelection()
{
    const bool isAnySelected =
        std::ranges::any_of(m_all, &FaceBookFriendData::selected, &FaceBookFriend::operator*);
    m_ui.show("m_pBtnUnSel", isAnySelected);
    m_ui.show("m_pBtnAllSel", !isAnySelected);
    m_ui.allow(
        "m_pBtnInvite",
        std::ranges::any_of(m_shown, &FaceBookFriendData::selected, &FaceBookFriend::operator*));
    const TableView* view = m_list.view();
    for (size_t row = 0; view && row < m_shown.size(); ++row)
        if (auto* cell = dynamic_cast<FaceBookFriendCell*>(view->getCell(row)))
            if (CheckBox* box = cell->ui.find(kCheck)) box->setSelected(m_shown[row]->selected);
}

void FaceBookFriends::inviteSelected() // of those in the list
{
    std::string ids;
    for (const FaceBookFriend& one : m_shown)
        if (one->selected) ids += (ids.empty() ? "" : ",") + one->id;
    if (ids.empty()) return;
    CFacebookManager::singleton().RequestApprequest(
        CSocialityManager::getInviteText(), ids, CSocialityManager::getInviteData());
    reload();
}
