/*
 * Runs an UpdateManager against a FileServer and compares three traces: the event codes it tells,
 * the requests the server saw and the files left in the download folder. The fixture packages
 * version 1.0 and offers 1.1; each Updates object plays one start of the app, so a second one over
 * the same folder is a restart. A counter in front of the C file functions lets a forked child die
 * at a chosen step. The later tests build zip archives byte by byte and unpack them within an
 * update or directly.
 */
#include "Engine/Net/UpdateManager.h"

#include "Tests/Engine/Downloads.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/TemporaryDirectory.h"

#include <dlfcn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zlib.h>

#include <fstream>

// A test may end its process at the n-th change of a directory, as a crash would.
static int s_changesLeft = 0;
// Counts the call, then passes it to the next definition of that name, which dlsym finds behind
// the wrapper. The exit comes first: with 3 left, two changes are made and the third is not. At 0
// nothing is counted. _exit runs no destructors, so nothing is tidied up on the way out.
template <class F, class... A>
static int change(const char* name, F, A... arguments)
{
    if (s_changesLeft > 0 && --s_changesLeft == 0) _exit(77);
    return reinterpret_cast<F>(dlsym(RTLD_NEXT, name))(arguments...);
}
extern "C" int rename(const char* from, const char* to) noexcept
{
    return change("rename", &rename, from, to);
}
extern "C" int remove(const char* path) noexcept
{
    return change("remove", &remove, path);
}
extern "C" int unlinkat(int directory, const char* path, int flags) noexcept
{
    return change("unlinkat", &unlinkat, directory, path, flags);
}

namespace {

std::string hex(size_t number)
{
    char text[17];
    std::snprintf(text, sizeof text, "%zx", number);
    return text;
}

// Not md5, whatever the manifest calls it. It works because Updates gives the manager this same
// function for checking files.
std::string digest(const std::string& content)
{
    return hex(std::hash<std::string>()(content));
}

using Content = std::map<std::string, std::string>;

std::string manifest(const std::string& version, const std::string& packages, const Content& files)
{
    std::string text =
        R"({"version": ")" + version + R"(", "packageUrl": ")" + packages + R"(", "assets": {)";
    for (const auto& [name, content] : files)
        text += (text.back() == '{' ? "\"" : ", \"") + name + R"(": {"md5": ")" + digest(content) +
            R"(", "size": )" + std::to_string(content.size()) +
            (name.find(".zip") == name.npos ? "}" : R"(, "compressed": true})");
    return text + "}}";
}

// Turns an update into a string such as "3 8 ": each event but Progress and FileUpdated adds its
// code and a space.
class Updates final : public UpdateManager {
public:
    // The writable directory must be set before, as the storage path is taken from it here.
    // Connecting before initManifests() records what that call may tell.
    explicit Updates(FileServer& server, std::string version)
        : UpdateManager(
              "packaged.manifest", Files::singleton().getWritableDirectory() + "download1/",
              [](const std::string& path) { return digest(Files::singleton().readText(path)); }),
          m_server(server),
          m_version(std::move(version))
    {
        m_told = told.connect([this](const SUpdateEvent& event) {
            if (event.code == SUpdateEvent::Progress)
                percents.push_back(event.percent);
            else if (event.code != SUpdateEvent::FileUpdated)
                events += std::to_string(event.code) + ' ';
        });
        initManifests();
    }
    std::string run()
    {
        update();
        return finish();
    }
    // Waits twice. A lone "3 " is only the beginning, so the first wait needs a further code; a
    // failed file adds 7 before the closing 9, so the second lasts until the state leaves
    // Updating. The exchange empties events for the next update.
    std::string finish()
    {
        EXPECT_TRUE(runUntil([this] { return !events.empty() && events != "3 "; }));
        runUntil([this] { return m_state != State::Updating; });
        return std::exchange(events, {});
    }
    std::string events;
    std::vector<float> percents;
    // Reported as free space. Updates go through with -1, so it does not count as a full disk.
    int64_t space = -1;

private:
    std::string getRemoteVersion() const override { return m_version; }
    std::string getRemoteManifestUrl() const override { return m_server.address(m_version + ".manifest"); }
    int64_t getFreeSpace() const override { return space; }
    FileServer& m_server;
    std::string m_version;
    std::optional<Connection> m_told;
};

class UpdateManagerTest : public EngineTest {
protected:
    UpdateManagerTest()
    {
        Files::singleton().setWritableDirectory(directory);
        memoryFiles()["packaged.manifest"] = manifest("1.0", "", {{"a.txt", "old a"}});
        offer("1.1", {{"a.txt", "new a"}, {"b/b.txt", "new b"}, {"b/copy.txt", "new b"}});
    }
    void offer(const std::string& version, const Content& files)
    {
        server.put(version + ".manifest", manifest(version, server.address(version + "/"), files));
        for (const auto& [name, content] : files)
            server.put(version + "/" + name, content);
    }
    // The map sorts by name, so the order of the directory does not matter. A missing folder gives
    // an empty text, because the error code keeps the iterator from throwing. Files under
    // incoming/ are listed too, so "" also proves that nothing waits there.
    std::string stored() const // "name=content ..." without the manager's own notes
    {
        std::map<std::string, std::string> files;
        std::error_code none;
        for (const auto& entry :
             std::filesystem::recursive_directory_iterator(directory + "download1", none)) {
            const std::string name = entry.path().lexically_relative(directory + "download1");
            if (entry.is_regular_file() && name.find("project.manifest") == name.npos &&
                !name.ends_with(".unpacked"))
                files[name] = Files::singleton().readText(entry.path());
        }
        std::string text;
        for (const auto& [name, content] : files)
            text += name + "=" + content + ' ';
        return text;
    }
    // Must stay above directory, which refers into it, as members are initialised in the order of
    // declaration.
    const TemporaryDirectory temporary;
    const std::string& directory = temporary.path;
    const std::string updated = "a.txt=new a b/b.txt=new b b/copy.txt=new b ";
    FileServer server;
};

} // namespace

TEST_F(UpdateManagerTest, FetchesWhatHasChanged)
{
    {
        Updates updates(server, "1.1");
        EXPECT_EQ(updates.run(), "3 8 ");
        EXPECT_EQ(updates.getLocalManifest()->version, "1.1");
        EXPECT_TRUE(std::ranges::is_sorted(updates.percents));
        EXPECT_EQ(updates.percents.back(), 100);
        EXPECT_EQ(updates.run(), "4 ");
    }
    EXPECT_EQ(stored(), updated);
    server.asked();
    // b/b.txt keeps its digest, so it is not requested again; b/copy.txt is no longer listed and
    // has to vanish.
    offer("1.2", {{"a.txt", "newer a"}, {"b/b.txt", "new b"}});
    EXPECT_EQ(Updates(server, "1.2").run(), "3 8 ");
    EXPECT_EQ(stored(), "a.txt=newer a b/b.txt=new b ");
    EXPECT_EQ(server.asked(), "1.2.manifest 1.2/a.txt ");
}

TEST_F(UpdateManagerTest, GoesOnWhereItWasCut)
{
    // Breaks off after 3 of the 5 bytes of "new a". The next run asks for the rest from byte 3 and
    // for neither of the files that arrived whole.
    server.cutOnce("1.1/a.txt", 3);
    {
        Updates updates(server, "1.1");
        EXPECT_EQ(updates.run(), "3 7 9 ");
    }
    EXPECT_EQ(Updates(server, "1.0").getLocalManifest()->version, "1.0");
    server.asked();
    EXPECT_EQ(Updates(server, "1.1").run(), "3 8 ");
    EXPECT_EQ(server.asked(), "1.1.manifest 1.1/a.txt@3 ");
    EXPECT_EQ(stored(), updated);
}

TEST_F(UpdateManagerTest, RefusesAWrongDigestUntilTheFileIsRight)
{
    // As long as "new a", 5 bytes, so only the digest can give it away.
    server.put("1.1/a.txt", "evil!");
    Updates updates(server, "1.1");
    EXPECT_EQ(updates.run(), "3 7 9 ");
    server.put("1.1/a.txt", "evil" + std::string(100'000, '!'));
    updates.downloadFailedAssets();
    EXPECT_EQ(updates.finish(), "7 9 ");
    EXPECT_EQ(stored().find("evil"), std::string::npos);
    EXPECT_EQ(updates.getLocalManifest()->version, "1.0");
    server.put("1.1/a.txt", "new a");
    updates.downloadFailedAssets();
    EXPECT_EQ(updates.finish(), "8 ");
    EXPECT_EQ(stored(), updated);
}

TEST_F(UpdateManagerTest, WithoutManifestOrSpaceNothingHappens)
{
    const std::string nested(100'000, '[');
    // The order matters: the first case needs a server without a 1.3.manifest, and the later ones
    // overwrite it. Code 1 comes when there is no manifest to fetch, 2 when one came and was
    // refused. Deep nesting could exhaust the stack of a recursive parser.
    const struct {
        const char *name, *manifest, *events;
    } cases[] = {
        {"none", nullptr, "3 1 "},
        {"no manifest", "<html>", "3 2 "},
        {"an empty list", "[]", "3 2 "},
        {"nested too deeply", nested.c_str(), "3 2 "},
        {"outside", R"({"version": "1.3", "assets": {"../../evil": {"md5": "ab"}}})", "3 2 "},
        {"the storage itself", R"({"version": "1.3", "assets": {".": {"md5": "ab"}}})", "3 2 "},
        {"absolute", R"({"version": "1.3", "assets": {"a": {"md5": "ab", "path": "/tmp/evil"}}})", "3 2 "},
        {"a digest that is a path", R"({"version": "1.3", "assets": {"a": {"md5": "../a"}}})", "3 2 "},
        {"no digest", R"({"version": "1.3", "assets": {"a": {}}})", "3 2 "},
        {"a negative size", R"({"version": "1.3", "assets": {"a": {"md5": "ab", "size": -1}}})", "3 2 "},
    };
    for (const auto& c : cases) {
        if (c.manifest) server.put("1.3.manifest", c.manifest);
        EXPECT_EQ(Updates(server, "1.3").run(), c.events) << c.name;
    }
    Updates updates(server, "1.1");
    // The three files take 5 bytes each, 15 in all, so 9 are too few.
    updates.space = 9;
    EXPECT_EQ(updates.run(), "3 11 ");
    EXPECT_EQ(stored(), "");
}

// manifest() would write the size, so this one is put together by hand. The digest fits all
// 41,943,040 bytes; only the length speaks against the file.
TEST_F(UpdateManagerTest, AFileWithoutASizeHasALimit)
{
    const std::string large(40 << 20, 'x');
    server.put("1.3/a.txt", large);
    server.put(
        "1.3.manifest",
        R"({"version": "1.3", "packageUrl": ")" + server.address("1.3/") +
            R"(", "assets": {"a.txt": {"md5": ")" + digest(large) + "\"}}}");
    EXPECT_EQ(Updates(server, "1.3").run(), "3 7 9 ");
    EXPECT_EQ(stored(), "");
}

TEST_F(UpdateManagerTest, ADamagedFileIsFetchedAnewAndNoOther)
{
    EXPECT_EQ(Updates(server, "1.1").run(), "3 8 ");
    Updates sound(server, "1.1");
    sound.checkInstalled();
    EXPECT_EQ(sound.getLocalManifest()->version, "1.1");
    EXPECT_EQ(stored(), updated);

    std::ofstream(directory + "download1/a.txt").close(); // it is empty now
    server.asked();
    Updates updates(server, "1.1");
    // Deletes the damaged file and falls back to the packaged 1.0, so that run() sees 1.1 as new
    // again. The whole files stay and need no request.
    updates.checkInstalled();
    EXPECT_EQ(updates.getLocalManifest()->version, "1.0");
    EXPECT_FALSE(std::filesystem::exists(directory + "download1/a.txt"));
    EXPECT_EQ(updates.run(), "3 8 ");
    EXPECT_EQ(server.asked(), "1.1.manifest 1.1/a.txt ");
    EXPECT_EQ(stored(), updated);
}

TEST_F(UpdateManagerTest, ANewerAppIsNotHiddenByOldDownloads)
{
    EXPECT_EQ(Updates(server, "1.1").run(), "3 8 ");
    // The app now brings 1.5 itself. The downloaded 1.1 has to go, and the remote 1.1 is no
    // update, hence the single 4.
    memoryFiles()["packaged.manifest"] = manifest("1.5", "", {});
    EXPECT_EQ(Updates(server, "1.1").run(), "4 ");
    EXPECT_EQ(stored(), "");
}

// Each round installs 1.1 afresh and lets a child die at its step-th change on the way to 1.2. The
// loop ends once the child gets through with fewer changes than step; it then exits with 0, or
// with 1 if its events are wrong.
TEST_F(UpdateManagerTest, ACrashLeavesTheOldVersionOrTheNewOne)
{
    // b was a folder in 1.1 and becomes a file, so the folder must go first. A stop between the
    // two must not show afterwards.
    offer("1.2", {{"a.txt", "newer a"}, {"b", "no folder"}, {"c/copy.txt", "no folder"}});
    const std::string newer = "a.txt=newer a b=no folder c/copy.txt=no folder ";
    std::set<std::string> versions;
    int status = 77;
    for (int step = 1; status == 77; ++step) {
        std::filesystem::remove_all(directory);
        ASSERT_EQ(Updates(server, "1.1").run(), "3 8 ");
        const pid_t child = fork();
        if (child == 0) {
            s_changesLeft = step;
            const bool done = Updates(server, "1.2").run() == "3 8 ";
            s_changesLeft = 0;
            _exit(done ? 0 : 1);
        }
        waitpid(child, &status, 0);
        status = WEXITSTATUS(status);
        // Plays the start after the crash: once this object is built, the files must match the
        // version it reports. Leftovers in incoming/ are allowed.
        const std::string version = Updates(server, "").getLocalManifest()->version;
        std::filesystem::remove_all(directory + "download1/incoming");
        EXPECT_EQ(stored(), version == "1.1" ? updated : newer) << "step " << step;
        versions.insert(version);
        ASSERT_LT(step, 100);
    }
    EXPECT_EQ(status, 0);
    // Both must turn up, or the steps would have missed one side of the switch.
    EXPECT_EQ(versions, (std::set<std::string>{"1.1", "1.2"}));
}

// Archives

namespace {

struct Entry {
    std::string name, content;
    uint32_t size = 0; // as announced; 0: the right one
};

// Zip entries hold bare deflate data, while compress() adds 2 bytes in front and a 4-byte checksum
// behind. Empty content gives 8 bytes, of which 2 stay.
std::string deflated(const std::string& content)
{
    std::string packed(compressBound(content.size()), 0);
    uLongf size = packed.size();
    compress(
        reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(content.data()),
        content.size());
    return packed.substr(2, size - 6); // without zlib's own frame
}

std::string archive(const std::vector<Entry>& entries)
{
    const auto u16 = [](size_t value) { return std::string{char(value), char(value >> 8)}; };
    const auto u32 = [&](size_t value) { return u16(value) + u16(value >> 16); };
    std::string files, directory;
    for (const auto& e : entries) {
        const std::string packed = deflated(e.content);
        const uLong crc = crc32(0, reinterpret_cast<const Bytef*>(e.content.data()), uInt(e.content.size()));
        // These 26 bytes are the same in both headers, so a false announced size stands in both.
        const std::string common = u16(20) + u16(0) + u16(8) + u32(0) + u32(crc) + u32(packed.size()) +
            u32(e.size ? e.size : e.content.size()) + u16(e.name.size()) + u16(0);
        // Must precede the growth of files, whose size is now the offset of this entry's local
        // header.
        directory += "PK\1\2" + u16(20) + common + u16(0) + u32(0) + u32(0) + u32(files.size()) + e.name;
        files += "PK\3\4" + common + e.name + packed;
    }
    return files + directory + "PK\5\6" + u32(0) + u16(entries.size()) + u16(entries.size()) +
        u32(directory.size()) + u32(files.size()) + u16(0);
}

} // namespace

TEST_F(UpdateManagerTest, UnpacksArchivesBesideTheirPlace)
{
    const std::string large(200'000, 'x');
    offer("1.1", {{"art/pack.zip", archive({{"one.txt", "1"}, {"deep/", ""}, {"deep/two.txt", large}})}});
    EXPECT_EQ(Updates(server, "1.1").run(), "3 8 ");
    const std::string unpacked = "art/deep/two.txt=" + large + " art/one.txt=1 ";
    EXPECT_EQ(stored(), unpacked);

    Updates(server, "").checkInstalled();
    EXPECT_EQ(stored(), unpacked);
    // The manifest has a digest for the archive only, so one damaged file takes all files of that
    // archive with it and the whole is fetched again.
    std::ofstream(directory + "download1/art/deep/two.txt").close(); // it is empty now
    Updates(server, "").checkInstalled();
    EXPECT_EQ(stored(), "");
    EXPECT_EQ(Updates(server, "1.1").run(), "3 8 ");
    EXPECT_EQ(stored(), unpacked);

    offer("1.2", {{"art/pack.zip", archive({{"../../../evil.txt", "1"}})}});
    Updates updates(server, "1.2");
    EXPECT_EQ(updates.run(), "3 10 9 ");
    EXPECT_EQ(updates.getLocalManifest()->version, "1.1");
}

TEST_F(UpdateManagerTest, NoFileTakesThePlaceOfWhatWaits)
{
    // Downloads wait in the folder incoming, so a file of that name cannot take its place. The
    // failure comes in the middle of the switch, and the manager drops both versions for the
    // packaged 1.0.
    const struct {
        const char* name;
        Content files;
    } cases[] = {
        {"the waiting files", {{"incoming", "evil"}, {"a.txt", "new a"}}},
        {"out of an archive", {{"pack.zip", archive({{"incoming", "evil"}})}, {"a.txt", "new a"}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        std::filesystem::remove_all(directory);
        offer("1.2", c.files);
        ASSERT_EQ(Updates(server, "1.1").run(), "3 8 ");
        EXPECT_EQ(Updates(server, "1.2").run(), "3 9 ");
        EXPECT_EQ(Updates(server, "").getLocalManifest()->version, "1.0") << "not half of each";
        EXPECT_EQ(stored(), "");
    }
}

TEST_F(UpdateManagerTest, RefusesWrongArchives)
{
    const std::string good = archive({{"a/b.txt", "content"}});
    const size_t directoryAt = good.find("PK\1\2");
    const auto changed = [&](size_t at, char value) {
        std::string bytes = good;
        bytes[at] = value;
        return bytes;
    };
    // In a directory header, offset 16 begins the checksum and offset 8 the flags, whose lowest
    // bit means encrypted. 5,000 entries of 0xFFFFFFFF bytes announce about 21 TB. good.txt comes
    // before the bad name, so files written too early would leave a target behind.
    const struct {
        const char* name;
        std::string bytes;
        bool isGood = false;
    } cases[] = {
        {"good", good, true},
        {"empty", ""},
        {"leaves its directory", archive({{"good.txt", ""}, {"../evil.txt", "x"}})},
        {"absolute", archive({{"/tmp/evil.txt", "x"}})},
        {"without a name", archive({{"", "x"}})},
        {"larger than announced", archive({{"a", "content", 3}})},
        {"smaller than announced", archive({{"a", "content", 30}})},
        {"another content", changed(directoryAt + 16, 'x')},
        {"encrypted", changed(directoryAt + 8, 1)},
        {"grows without measure", archive({{"a", std::string(80 << 20, 0)}})},
        {"a folder and a file of one name", archive({{"a", "x"}, {"a/b", "x"}})},
        {"larger than the disk", archive(std::vector<Entry>(5'000, {"a", "x", 0xFFFFFFFF}))},
    };
    const std::string file = directory + "test.zip", target = directory + "unpacked/";
    const auto unpack = [&](const std::string& bytes) {
        Files::singleton().write("test.zip", bytes);
        return unpackArchive(file, target);
    };
    for (const auto& c : cases) {
        // An empty text means success. The good case leaves its target in place, so the next one
        // proves that a refusal also removes an older target.
        EXPECT_EQ(unpack(c.bytes).empty(), c.isGood) << c.name;
        EXPECT_EQ(std::filesystem::exists(target), c.isGood) << c.name;
    }
    // The end record closes the archive, so each shorter piece lacks some of it.
    for (size_t size = 0; size < good.size(); ++size)
        EXPECT_NE(unpack(good.substr(0, size)), "") << size;
    for (size_t at = 0; at < good.size(); ++at) // any damage is survived, whether it is noticed or not
        unpack(changed(at, char(0xFF)));
}
