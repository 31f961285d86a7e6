/*
 * Unpacks a zip archive in two passes. The first reads the table of entries near the end of the
 * file and checks every name, the announced total and the free space; the second writes the
 * entries one by one. The announced sizes are binding, because an entry that inflates beyond its
 * own is stopped. Problems travel upward as text, where an empty string means success, and the
 * outermost function removes the target folder when there is one. Each read seeks to an absolute
 * offset first, so reads may come in any order.
 */
#include "Engine/Core/Files.h"
#include "Engine/Net/UpdateManager.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// Little-endian numbers within the bytes of a record.
class Record {
public:
    explicit Record(const char* bytes) : m_bytes(reinterpret_cast<const uint8_t*>(bytes)) {}
    // The low byte comes first: 0x50 0x4B gives 0x4B50. The range is not checked here, so callers
    // make sure of the record's fixed size before they wrap it.
    uint16_t u16(size_t at) const { return uint16_t(m_bytes[at] | m_bytes[at + 1] << 8); }
    uint32_t u32(size_t at) const { return u16(at) | uint32_t(u16(at + 2)) << 16; }

private:
    const uint8_t* m_bytes;
};

struct Entry {
    std::string name;
    uint16_t flags = 0, method = 0;
    // packedSize counts the bytes within the archive, size those after unpacking; offset leads to
    // the entry's local header, not to its data.
    uint32_t crc = 0, packedSize = 0, size = 0, offset = 0;
};

class Archive {
public:
    explicit Archive(const std::string& path) : m_file(path, std::ios::binary) {}
    std::string unpack(const std::string& directory);

private:
    bool read(uint64_t offset, size_t size, std::string& bytes);
    bool readEntries();
    std::string unpack(const Entry& entry, const std::string& target);
    std::ifstream m_file;
    uint64_t m_size = 0;
    std::vector<Entry> m_entries;
};

bool Archive::read(uint64_t offset, size_t size, std::string& bytes)
{
    m_file.clear();
    m_file.seekg(0, std::ios::end);
    const auto end = uint64_t(std::max<std::streamoff>(m_file.tellg(), 0));
    // Compared with what is left after the offset, so that no sum can wrap, and before the resize,
    // so that a wrong length in a record cannot cause a huge allocation.
    if (offset > end || size > end - offset) return false;
    bytes.resize(size);
    m_file.seekg(std::streamoff(offset));
    return bool(m_file.read(bytes.data(), std::streamsize(size)));
}

bool Archive::readEntries() // from the directory at the archive's end
{
    constexpr size_t kEndSize = 22, kMostComment = 0xFFFF, kEntrySize = 46;
    m_file.seekg(0, std::ios::end);
    const auto fileSize = int64_t(m_file.tellg());
    if (fileSize < int64_t(kEndSize)) return false;
    m_size = uint64_t(fileSize);
    // A comment of unknown length may follow the end record, so its place has to be searched for
    // within the last 22 + 65535 = 65557 bytes, or the whole file if that is shorter.
    const size_t tailSize = size_t(std::min<int64_t>(fileSize, kEndSize + kMostComment));
    std::string tail, directory;
    if (!read(uint64_t(fileSize) - tailSize, tailSize, tail)) return false;
    const size_t at = tail.rfind("PK\5\6");
    if (at == tail.npos || tail.size() - at < kEndSize) return false;
    const Record end(tail.data() + at);
    if (!read(end.u32(16), end.u32(12), directory)) return false;

    size_t next = 0;
    for (unsigned count = end.u16(10); count > 0; --count) {
        // The subtraction cannot wrap, because next only advances by sizes that were found to fit.
        if (directory.size() - next < kEntrySize || directory.compare(next, 4, "PK\1\2") != 0) return false;
        const Record r(directory.data() + next);
        // Name, extra field and comment follow the fixed part: a name of 9 bytes without the
        // others makes a record of 55.
        const size_t nameSize = r.u16(28), size = kEntrySize + nameSize + r.u16(30) + r.u16(32);
        if (directory.size() - next < size) return false;
        m_entries.push_back(
            {.name = directory.substr(next + kEntrySize, nameSize),
             .flags = r.u16(8),
             .method = r.u16(10),
             .crc = r.u32(16),
             .packedSize = r.u32(20),
             .size = r.u32(24),
             .offset = r.u32(42)});
        next += size;
    }
    return true;
}

std::string Archive::unpack(const std::string& directory)
{
    if (!m_file || !readEntries()) return "no archive";
    constexpr uint64_t kAlwaysFits = 64 << 20, kMostGrowth = 20;
    uint64_t bytes = 0;
    for (const auto& entry : m_entries) { // before the first is written
        if (!isSafeRelativePath(entry.name)) return "leaves its directory: " + entry.name;
        bytes += entry.size;
    }
    // An archive of 1 MiB may grow to 64 MiB, because 20 times its size is less than that; one of
    // 10 MiB may grow to 200 MiB.
    if (bytes > std::max(kAlwaysFits, m_size * kMostGrowth)) return "grows too much";
    std::error_code unknown;
    fs::create_directories(directory, unknown);
    const auto space = fs::space(directory, unknown);
    if (!unknown && space.available < bytes) return "larger than the free space";
    for (const auto& entry : m_entries) {
        // Joined without a separator, so the directory has to end with one.
        const std::string target = directory + entry.name;
        std::error_code failed;
        fs::create_directories(fs::path(target).parent_path(), failed);
        // The name of a folder ends with a slash, and its parent path is then the folder itself,
        // which the line above has created.
        if (entry.name.back() == '/') continue;
        const std::string problem = unpack(entry, target);
        if (!problem.empty()) return entry.name + ": " + problem;
    }
    return {};
}

// Inflates, or copies what is only stored, and never writes more than the directory announces.
std::string Archive::unpack(const Entry& entry, const std::string& target)
{
    constexpr uint16_t kStored = 0, kDeflated = 8, kEncrypted = 1;
    constexpr size_t kHeaderSize = 30, kChunk = 1 << 16;
    std::string bytes;
    if (entry.flags & kEncrypted || (entry.method != kStored && entry.method != kDeflated))
        return "unknown kind";
    if (!read(entry.offset, kHeaderSize, bytes) || bytes.compare(0, 4, "PK\3\4") != 0) return "damaged";
    const Record header(bytes.data());
    // The local header has lengths of its own for name and extra field, and the extra field may
    // differ from the directory's. With an offset of 100, a name of 9 bytes and no extra field the
    // data begin at 139.
    uint64_t offset = uint64_t(entry.offset) + kHeaderSize + header.u16(26) + header.u16(28);

    std::ofstream out(target, std::ios::binary);
    uint64_t written = 0;
    uLong crc = 0;
    const auto write = [&](const char* data, size_t size) {
        written += size;
        crc = crc32(crc, reinterpret_cast<const Bytef*>(data), uInt(size));
        // Counted before it is written, so the chunk that would exceed the announced size never
        // reaches the file.
        return written <= entry.size && out.write(data, std::streamsize(size));
    };

    z_stream stream{};
    // Negative window bits mean raw deflate data: zip entries carry no zlib header.
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return "no memory";
    bool ok = true;
    // When the download is no longer wanted the loop ends early, and the comparison of size and
    // checksum below turns down the partial file.
    for (uint64_t left = entry.packedSize; ok && left > 0 && Downloader::isWanted();) {
        const size_t size = size_t(std::min<uint64_t>(left, kChunk));
        ok = read(offset, size, bytes);
        offset += size, left -= size;
        if (ok && entry.method == kStored) ok = write(bytes.data(), size);
        if (!ok || entry.method == kStored) continue;
        stream.next_in = reinterpret_cast<Bytef*>(bytes.data());
        stream.avail_in = uInt(size);
        do {
            char buffer[kChunk];
            stream.next_out = reinterpret_cast<Bytef*>(buffer);
            stream.avail_out = sizeof buffer;
            const int result = inflate(&stream, Z_NO_FLUSH);
            // Z_BUF_ERROR only says that no progress was possible, as when the input ended just as
            // the last buffer was full. A stream that is cut short shows in the size or the
            // checksum instead.
            ok = (result == Z_OK || result == Z_STREAM_END || result == Z_BUF_ERROR) &&
                write(buffer, sizeof buffer - stream.avail_out);
        } while (ok && stream.avail_out == 0);
    }
    inflateEnd(&stream);
    // Closing writes out what is still buffered, so a full disk is noticed by the check that
    // follows.
    out.close();
    if (!out) return "cannot write";
    if (!ok || written != entry.size || crc != entry.crc) return "damaged";
    return flushToDisk(target) ? "" : "cannot write";
}

} // namespace

std::string unpackArchive(const std::string& archive, const std::string& directory)
{
    std::error_code ignored;
    fs::remove_all(directory, ignored); // of an earlier attempt
    const std::string problem = Archive(archive).unpack(directory);
    if (!problem.empty()) fs::remove_all(directory, ignored);
    return problem;
}
