/*
 * Sends HTTP requests with curl on up to four worker threads and hands the answers to each
 * request's `done` on the main thread. send() queues a request in Shared and starts or wakes a
 * worker; work() takes it out and transfer() performs it without holding the mutex. A worker keeps
 * one curl handle for its whole life, so connections can be used again. The destructor sets
 * `ending`, drops the queue and joins; running transfers see the flag through curl's progress
 * callback, and answers already posted find the client expired.
 */
#include "Engine/Net/HttpClient.h"

#include "Engine/App/MainThread.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

using Job = std::shared_ptr<const HttpRequest>;
constexpr size_t kThreads = 4, kMostBytes = 64 << 20; // of an answer

} // namespace

struct HttpClient::Shared : std::enable_shared_from_this<Shared> {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<Job> jobs;
    std::vector<std::thread> threads;
    size_t idle = 0;
    std::atomic<bool> ending{false};

    void work();
    void transfer(CURL* curl, const Job& job);
};

HttpClient::HttpClient() : m_shared(std::make_shared<Shared>())
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void) ready; // each request reports what does not work
}

HttpClient::~HttpClient()
{
    m_shared->ending = true;
    {
        // Taking the mutex after setting `ending` means a worker that saw it false is either
        // waiting already, and hears the notification, or busy, and asks again.
        const std::lock_guard lock(m_shared->mutex);
        m_shared->jobs.clear();
    }
    m_shared->changed.notify_all();
    for (auto& thread : m_shared->threads)
        thread.join();
}

void HttpClient::send(HttpRequest request)
{
    // Done before queuing, so the request in the response shows the new address too.
    if (route) request.address = route(request.address);
    const std::lock_guard lock(m_shared->mutex);
    m_shared->jobs.push_back(std::make_shared<const HttpRequest>(std::move(request)));
    // Two queued requests and one idle worker start another. A notified worker counts as idle
    // until it has the mutex again, but its job is still in the queue too.
    if (m_shared->idle < m_shared->jobs.size() && m_shared->threads.size() < kThreads)
        m_shared->threads.emplace_back([shared = m_shared.get()] { shared->work(); });
    m_shared->changed.notify_one();
}

void HttpClient::Shared::work()
{
    CURL* curl = curl_easy_init(); // kept: it keeps its connections
    std::unique_lock lock(mutex);
    while (!ending) {
        if (jobs.empty()) {
            ++idle;
            changed.wait(lock);
            --idle;
            continue;
        }
        const Job job = std::move(jobs.front());
        jobs.pop_front();
        lock.unlock();
        transfer(curl, job);
        lock.lock();
    }
    curl_easy_cleanup(curl);
}

// curl takes a result other than the count it offered as a failure, so an oversized answer ends
// the transfer with an error and `ok` becomes false.
static size_t append(const char* bytes, size_t, size_t count, void* to)
{
    auto& body = *static_cast<std::string*>(to);
    if (body.size() + count > kMostBytes) return 0; // gives up
    body.append(bytes, count);
    return count;
}

void HttpClient::Shared::transfer(CURL* curl, const Job& job)
{
    const HttpRequest& request = *job;
    std::string body;
    char error[CURL_ERROR_SIZE] = "";
    curl_slist* headers = nullptr;
    for (const auto& header : request.headers)
        headers = curl_slist_append(headers, header.c_str());

    curl_easy_reset(curl);
    curl_easy_setopt(curl, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // a search for the address does not hold it up
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, long(request.connectSec));
    // For the whole request: the defaults 3 and 10 give 13 seconds.
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, long(request.connectSec + request.readSec));
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &append);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &ending);
    curl_easy_setopt(
        curl, CURLOPT_XFERINFOFUNCTION, +[](void* flag, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
            return int(*static_cast<std::atomic<bool>*>(flag)); // 1 gives up
        });
    curl_mime* form = request.form.empty() ? nullptr : curl_mime_init(curl);
    for (const auto& field : request.form) {
        curl_mimepart* part = curl_mime_addpart(form);
        curl_mime_name(part, field.name.c_str());
        curl_mime_data(part, field.value.data(), field.value.size());
        if (!field.fileName.empty()) curl_mime_filename(part, field.fileName.c_str());
    }
    if (form) {
        curl_easy_setopt(curl, CURLOPT_MIMEPOST, form);
    } else if (request.post || !request.body.empty()) {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE, long(request.body.size()));
        // curl does not copy these bytes; `job` keeps them until the transfer is over.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
    }
    const CURLcode result = curl_easy_perform(curl);
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_mime_free(form);
    curl_slist_free_all(headers);
    if (ending || !request.done) return;

    const bool ok = result == CURLE_OK && status >= 200 && status < 300;
    // A 404 is no failure to curl, so there `ok` is false and the status tells why, not this text.
    std::string why = error[0] ? error : result == CURLE_OK ? "" : curl_easy_strerror(result);
    // The message holds the job, since the response refers to its request.
    MainThread::post(
        [client = weak_from_this(), request = job, ok, status, body = std::move(body), why = std::move(why)] {
            if (!client.expired()) request->done({*request, ok, int(status), body, why});
        });
    MainThread::wake();
}
