/*
 * Keeps one texture for each file name, so that all who show a picture share it. A name goes
 * through `fileOf`, then the map is asked, and only then is the file read: at once in `get`, on a
 * worker in `load`. The maps have no lock; workers only make pixels, and their results come back
 * through `MainThread::post`. `endFrame` has drawings made anew after a change of the view's scale
 * and carries out a purge that was asked for.
 */
#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Render/Texture.h"

#include <algorithm>
#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

// Decodes pictures beside the main thread. What is unfinished at the end is dropped.
struct TextureCache::Workers {
    Workers()
    {
        for (auto& thread : threads)
            thread = std::thread([this] { run(); });
    }
    // A running job is finished before its thread can be joined; those still in the queue are
    // never started. The flag is set under the lock, or a thread could test it just before, miss
    // the wake-up and sleep for good.
    ~Workers()
    {
        {
            const std::lock_guard lock(mutex);
            isEnding = true;
        }
        wake.notify_all();
        for (auto& thread : threads)
            thread.join();
    }
    // `done` gets the picture on the main thread.
    void add(std::function<Image()> make, std::function<void(Image&)> done)
    {
        {
            const std::lock_guard lock(mutex);
            jobs.push_back({std::move(make), std::move(done)});
        }
        wake.notify_one();
    }
    void run()
    {
        for (std::unique_lock lock(mutex);;) {
            wake.wait(lock, [this] { return isEnding || !jobs.empty(); });
            if (isEnding) return;
            const Job job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            // The picture is made while this closure is built, so on the worker, with the mutex
            // free for `add` and the other thread. The shared pointer lets the closure, which is
            // const when called, hand out an image that may be moved from.
            MainThread::post(
                [done = job.done, image = std::make_shared<Image>(job.make())] { done(*image); });
            lock.lock();
        }
    }
    struct Job {
        std::function<Image()> make;
        std::function<void(Image&)> done;
    };
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<Job> jobs;
    bool isEnding = false;
    std::array<std::thread, 2> threads;
};

// Both stand here because `Workers` is incomplete in the header, and the unique pointer needs the
// whole type to delete it.
TextureCache::TextureCache() = default;
TextureCache::~TextureCache() = default;

// Most drawings of a new screen are hidden at first: they get their pixels when they are shown.
static constexpr float kOnlySize = 0;

static Image read(const std::string& file, float scale)
{
    return Image::decode(Files::singleton().readBytes(file), scale);
}

Ref<Texture> TextureCache::keep(const std::string& file, Image image)
{
    if (!image) return {};
    auto texture = make<Texture>(std::move(image), file, [file](float scale) { return read(file, scale); });
    texture->m_stamp = Files::singleton().getStamp(file);
    if (m_isSmooth && !m_isSmooth(file)) texture->setFilter(false);
    if (m_textures.empty()) m_scale = View::singleton().getScale(); // it need not be drawn again for this one
    return m_textures[file] = texture;
}

// The substitute is kept under its own name, so each `get` tries the missing file again. If the
// substitute cannot be read either, the result is null; none is sought for it in turn.
Ref<Texture> TextureCache::getSubstitute(const std::string& file)
{
    if (m_reported.insert(file).second) logLine("no picture: %s", file.c_str());
    const std::string other = m_substitute ? m_substitute(file) : "";
    if (other.empty() || other == file) return {};
    if (const auto known = m_textures.find(other); known != m_textures.end()) return known->second;
    return keep(other, read(other, kOnlySize));
}

// After the game's redirection, if it leads to a file that is there. All aliases of a file lead to one texture: several
// would part draw calls.
static std::string fileOf(const std::string& name)
{
    const Files& files = Files::singleton();
    const auto& redirect = SheetCache::singleton().getRedirection();
    std::string frameName = name;
    const std::string other = redirect ? redirect(name, frameName) : "";
    // A redirection into a .plist is passed over, as is one to a file that does not exist; then
    // the name itself counts. The changed frame name is not used here.
    const bool isFile = !other.empty() && other.find(".plist") == other.npos && files.exists(other);
    return files.getMeaning(isFile ? other : name);
}

Ref<Texture> TextureCache::find(const std::string& name) const
{
    const auto found = m_textures.find(fileOf(name));
    return found == m_textures.end() ? Ref<Texture>() : found->second;
}

Ref<Texture> TextureCache::get(const std::string& name)
{
    if (name.empty()) return {};
    const std::string file = fileOf(name);
    if (const auto known = m_textures.find(file); known != m_textures.end()) return known->second;
    if (auto texture = keep(file, read(file, kOnlySize))) return texture;
    return getSubstitute(file);
}

Ref<Texture> TextureCache::add(const std::string& name, const std::vector<uint8_t>& file)
{
    if (auto texture = find(name)) return texture;
    Image image = Image::decode(file, View::singleton().getScale());
    if (!image) {
        logLine("no picture: %s", name.c_str());
        return {};
    }
    // The source owns a copy of the undecoded bytes, from which the pixels can be made again at
    // another scale. No stamp is set, which keeps `forgetChanged` from dropping the texture.
    return m_textures[name] = make<Texture>(
               std::move(image), name, [file](float scale) { return Image::decode(file, scale); });
}

void TextureCache::load(const std::string& name, std::function<void(Ref<Texture>)> loaded)
{
    const std::string file = fileOf(name);
    auto& waiting = m_loading[file];
    waiting.push_back(std::move(loaded));
    // The first request starts the work; later ones for the same file only join the list and share
    // its result.
    if (waiting.size() > 1) return;
    if (const auto known = m_textures.find(file); known != m_textures.end()) {
        MainThread::post([file, texture = known->second] { // held, or a purge could take it until then
            singleton().loaded(file, texture);
        });
        return;
    }
    if (!m_workers) m_workers = std::make_unique<Workers>();
    m_workers->add(
        [file, scale = View::singleton().getScale()] { return read(file, scale); },
        [file](Image& image) {
            TextureCache& cache = singleton();
            const auto known = cache.m_textures.find(file); // somebody may have needed it at once
            const auto texture =
                known == cache.m_textures.end() ? cache.keep(file, std::move(image)) : known->second;
            if (texture) texture->getGlName(); // now, not in the frame that shows it with many others
            cache.loaded(file, texture ? texture : cache.getSubstitute(file));
        });
}

void TextureCache::loaded(const std::string& file, const Ref<Texture>& texture)
{
    const auto waiting = m_loading.find(file);
    if (waiting == m_loading.end()) return;
    // The list leaves the map before the first callback: one of them may load the same file again,
    // which then starts a new list instead of growing the one being walked.
    const auto callbacks = std::move(waiting->second);
    m_loading.erase(waiting);
    for (const auto& callback : callbacks)
        if (callback) callback(texture);
}

void TextureCache::drawAgain(Texture& texture, float scale)
{
    if (!texture.m_source) return;
    static unsigned s_lastJob = 0;
    const unsigned job = ++s_lastJob;
    // This reference keeps the texture alive until the job is done, also through a purge, which
    // takes only those with a single one. The worker gets a copy of the source and never touches
    // the texture.
    m_drawing[job] = &texture;
    if (!m_workers) m_workers = std::make_unique<Workers>();
    m_workers->add(
        [source = texture.m_source, scale] { return source(scale); },
        [job](Image& image) { singleton().drawn(job, std::move(image)); });
}

void TextureCache::drawn(unsigned job, Image image)
{
    if (const auto texture = m_drawing.extract(job)) texture.mapped()->replace(std::move(image));
}

void TextureCache::endFrame()
{
    const float scale = View::singleton().getScale();
    if (std::exchange(m_scale, scale) != scale)
        for (const auto& [name, texture] : m_textures)
            if (texture->m_image.isDrawing) texture->drawAgain();
    if (!std::exchange(m_purging, false)) return;
    SheetCache::singleton().removeUnused();
    // A count of 1 is the map's own reference. Sheets went first, so whatever they let go of no
    // longer counts here.
    std::erase_if(m_textures, [](const auto& entry) { return entry.second->getRefs() == 1; });
    m_reported.clear();
}

void TextureCache::forgetChanged()
{
    std::erase_if(m_textures, [](const auto& entry) {
        const std::string& stamp = entry.second->m_stamp; // none: it was added by hand
        return !stamp.empty() && stamp != Files::singleton().getStamp(entry.first);
    });
    SheetCache::singleton().forgetChanged();
}

void TextureCache::remove(const std::string& name)
{
    m_textures.erase(fileOf(name));
}

std::string TextureCache::describe() const
{
    std::vector<std::string> lines;
    size_t total = 0;
    for (const auto& [name, texture] : m_textures) {
        // Four bytes a pixel, without smaller copies: 512 x 256 makes 524288 bytes, shown as 512
        // KB. The total is summed in bytes, so two pictures of 512 bytes are listed with 0 KB each
        // but add up to 1 KB.
        const size_t bytes = size_t(texture->getWidthPx()) * size_t(texture->getHeightPx()) * 4;
        total += bytes;
        lines.push_back(
            name + ": " + std::to_string(texture->getWidthPx()) + " x " +
            std::to_string(texture->getHeightPx()) + ", " + std::to_string(bytes / 1024) + " KB, " +
            std::to_string(texture->getRefs() - 1) + " uses\n");
    }
    std::sort(lines.begin(), lines.end());
    std::string text;
    for (const auto& line : lines)
        text += line;
    return text + std::to_string(lines.size()) + " textures, " + std::to_string(total / 1024) + " KB\n";
}
