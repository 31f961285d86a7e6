/*
 * Fetches files over HTTP with curl, either at once on the calling thread through fetch() or on a
 * small pool of worker threads through start(). Both use a Transfer, which writes into a ".part"
 * file beside the target, has it checked and renames it into place. Workers take jobs from the
 * queue in Shared under its mutex and send progress and results to the main thread with
 * MainThread::post(), where the signals are emitted. Those messages keep Shared alive, so they can
 * see its `ending` flag after the Downloader has gone and do nothing.
 */
#include "Engine/Net/Downloader.h"

#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

thread_local const std::atomic<bool>* t_isEnding = nullptr; // of this thread's downloader
constexpr long kSilenceSec = 30; // a transfer that brings nothing for so long is cut

// One file's way from the server to its place.
class Transfer {
public:
    using Progress = std::function<bool(int64_t bytes, int64_t total)>; // false gives up
    Transfer(const Download& download, int connectSec, Progress progress)
        : m_download(download),
          m_connectSec(connectSec),
          m_progress(std::move(progress))
    {
    }
    std::string run();

private:
    struct Closer {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };
    std::string receive(); // into the part, after what it holds
    static int onProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);

    const Download& m_download;
    const int m_connectSec;
    const Progress m_progress;
    fs::path m_part;
    int64_t m_before = 0; // bytes in the part when the transfer begins
    bool m_mayResume = false, m_partIsWhole = false, m_isTooLarge = false;
};

// Goes round again only after a resumed part has proved useless. With 600 old bytes whose
// completed file fails the check, the part is removed and everything is fetched from 0; a problem
// in that round is returned.
std::string Transfer::run()
{
    const std::string path = Files::singleton().getWritablePath(m_download.file);
    if (path.empty()) return "not in the game's directory";
    std::error_code failed;
    fs::create_directories(fs::path(path).parent_path(), failed);
    m_part = path + ".part";
    // Without a check nobody could tell whether old and new bytes belong together.
    if (!m_download.check) fs::remove(m_part, failed);

    while (true) {
        const auto size = fs::file_size(m_part, failed);
        m_before = failed ? 0 : int64_t(size);
        std::string problem = receive();
        // The part stays on disk here, for a later run to resume.
        if (!problem.empty() && m_mayResume) return problem;
        if (problem.empty() || m_partIsWhole) problem = m_download.check ? m_download.check(m_part) : "";
        // Asked before the part is removed: a check cut short by the end says nothing about the
        // bytes.
        if (!Downloader::isWanted()) return "given up";
        if (problem.empty()) {
            if (!flushToDisk(m_part)) return "cannot write " + m_part.string();
            fs::rename(m_part, path, failed);
            Files::singleton().clearCache();
            return failed ? failed.message() : "";
        }
        fs::remove(m_part, failed);
        if (m_before == 0) return problem; // else what was there before may be to blame
    }
}

int Transfer::onProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t)
{
    auto& transfer = *static_cast<Transfer*>(self);
    // curl counts only this transfer. With 600 bytes in the part and 400 to come, 100 received are
    // told as 700 of 1000.
    const int64_t most = transfer.m_download.mostBytes, bytes = transfer.m_before + now;
    transfer.m_isTooLarge = most && bytes > most;
    return transfer.m_isTooLarge || !transfer.m_progress(bytes, total ? transfer.m_before + total : 0);
}

std::string Transfer::receive()
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    m_isTooLarge = false;
    const std::unique_ptr<std::FILE, Closer> file(std::fopen(m_part.c_str(), "ab"));
    // Declared after the file, so the handle is cleaned up before the file it writes to is closed.
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
    if (!file || !curl || ready != CURLE_OK) return "cannot write " + m_part.string();

    char error[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(curl.get(), CURLOPT_URL, m_download.address.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_QUICK_EXIT, 1L); // a search for the address does not hold it up
    curl_easy_setopt(curl.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl.get(), CURLOPT_CONNECTTIMEOUT, long(m_connectSec));
    // Together with the next line this cuts a stalled transfer; there is no limit on the whole
    // time, so a slow large file can still finish.
    curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_TIME, kSilenceSec);
    curl_easy_setopt(curl.get(), CURLOPT_ERRORBUFFER, error);
    curl_easy_setopt(curl.get(), CURLOPT_RESUME_FROM_LARGE, curl_off_t(m_before));
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, file.get());
    curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, this);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, &onProgress);
    const CURLcode result = curl_easy_perform(curl.get());
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);

    constexpr long kNothingLeft = 416; // the part ends where the file does, or beyond
    m_partIsWhole = m_before > 0 && status == kNothingLeft;
    // In these three cases run() must not keep the part for resuming: the server refuses the
    // offset, has nothing beyond it, or sent too much.
    m_mayResume = result != CURLE_RANGE_ERROR && !m_partIsWhole && !m_isTooLarge;
    if (m_isTooLarge) return "larger than announced";
    // Flushed here because Closer ignores what fclose() returns, and a full disk would go
    // unnoticed.
    if (result == CURLE_OK) return std::fflush(file.get()) ? "cannot write " + m_part.string() : "";
    return error[0] ? error : curl_easy_strerror(result);
}

} // namespace

// The pointer is null on threads that work() has not marked, such as a main thread calling
// fetch(), and the answer there is true.
bool Downloader::isWanted()
{
    return !t_isEnding || !*t_isEnding;
}

std::string Downloader::fetch(const Download& download, int connectSec)
{
    return Transfer(download, connectSec, [](int64_t, int64_t) { return true; }).run();
}

// In the background

struct Downloader::Shared {
    struct Job {
        Download download;
        std::atomic<int64_t> bytes{0}, total{0};
        std::atomic<bool> isTelling{false}; // its progress waits for the main thread
    };
    explicit Shared(Downloader& owner, int seconds) : downloader(&owner), connectSec(seconds) {}
    void work();
    void carryOut(const std::shared_ptr<Job>& job);

    Downloader* const downloader; // on the main thread, while `ending` is not set
    const int connectSec;
    std::atomic<bool> ending{false};
    std::mutex mutex; // guards what follows
    std::condition_variable changed;
    std::deque<std::shared_ptr<Job>> jobs;
    std::vector<std::thread> threads;
    size_t waiting = 0; // threads without a job
    size_t mostThreads = 3;
};

Downloader::Downloader(int connectSec) : m_shared(std::make_shared<Shared>(*this, connectSec)) {}

Downloader::~Downloader()
{
    {
        const std::lock_guard lock(m_shared->mutex);
        // Set under the mutex, so no worker can find it false and start waiting after the
        // notification.
        m_shared->ending = true;
    }
    m_shared->changed.notify_all();
    for (auto& thread : m_shared->threads)
        thread.join();
}

void Downloader::setThreadMaxCount(int count)
{
    const std::lock_guard lock(m_shared->mutex);
    // Threads already running stay when the number is lowered.
    m_shared->mostThreads = size_t(std::max(count, 1));
}

void Downloader::start(Download download)
{
    ++m_underWay;
    auto job = std::make_shared<Shared::Job>();
    job->download = std::move(download);
    const std::lock_guard lock(m_shared->mutex);
    m_shared->jobs.push_back(std::move(job));
    // A thread is added only when jobs outnumber waiting threads: two jobs queued and one thread
    // waiting add another, up to mostThreads.
    if (m_shared->waiting < m_shared->jobs.size() && m_shared->threads.size() < m_shared->mostThreads)
        m_shared->threads.emplace_back([shared = m_shared.get()] { shared->work(); });
    m_shared->changed.notify_one();
}

void Downloader::Shared::work()
{
    t_isEnding = &ending;
    std::unique_lock lock(mutex);
    while (!ending) {
        if (jobs.empty()) {
            ++waiting;
            changed.wait(lock);
            --waiting;
            continue;
        }
        const auto job = std::move(jobs.front());
        jobs.pop_front();
        lock.unlock();
        carryOut(job);
        lock.lock();
    }
}

void Downloader::Shared::carryOut(const std::shared_ptr<Job>& job)
{
    const std::shared_ptr<Shared> self = downloader->m_shared;
    const auto tell = [self, job] {
        // Cleared before the numbers are read, so bytes arriving later post a new message.
        job->isTelling = false;
        if (!self->ending) self->downloader->progressed(job->download, job->bytes, job->total);
    };
    const std::string problem = Transfer(job->download, connectSec, [&](int64_t bytes, int64_t total) {
                                    const bool isNews = bytes != job->bytes;
                                    job->bytes = bytes;
                                    job->total = total;
                                    // At most one progress message per job is queued, however
                                    // often curl calls.
                                    if (isNews && !job->isTelling.exchange(true)) MainThread::post(tell);
                                    return !ending;
                                }).run();
    MainThread::post([self, job, problem] {
        if (self->ending) return;
        Downloader& owner = *self->downloader;
        --owner.m_underWay;
        if (problem.empty())
            owner.succeeded(job->download);
        else
            owner.failed(job->download, problem);
        // A handler above may have destroyed the Downloader, so `ending` is asked before `owner`
        // is touched; it may also have started another download.
        if (!self->ending && owner.m_underWay == 0) owner.idle();
    });
}
