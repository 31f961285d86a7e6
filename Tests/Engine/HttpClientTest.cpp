/*
 * Sends requests to a small server on a real socket and checks what reaches the done function.
 * Answers are delivered while the main thread runs its posted work, so the tests alternate short
 * sleeps with frames until told is filled. Tests of the ending leave the frames out on purpose.
 */
#include "Engine/Net/HttpClient.h"

#include "Engine/App/MainThread.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/HangingHost.h"
#include "Tests/HttpServer.h"

#include <chrono>

class HttpClientTest : public EngineTest {
protected:
    HttpServer server{[](const HttpServer::Request& request) {
        if (request.path == "missing")
            return std::string("HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno");
        // Stops after 40 bytes, so the client gets a status but not the whole answer.
        if (request.path == "cut") return HttpServer::ok("whole").substr(0, 40);
        return HttpServer::ok(request.path + ":" + request.body);
    }};
    std::string told;
    // Seconds to connect and to read; request() takes them over, so a test sets them before it.
    std::pair<int, int> patience{3, 10};
    HttpRequest request(const std::string& address, const std::string& body = {})
    {
        HttpRequest request;
        request.address = address;
        request.body = body;
        request.tag = "tag";
        std::tie(request.connectSec, request.readSec) = patience;
        request.done = [this](const HttpResponse& response) {
            told = response.request.tag + ' ' + (response.ok ? "ok " : "failed ") +
                std::to_string(response.status) + ' ' + response.body;
        };
        return request;
    }
    std::string answer(const std::string& address, const std::string& body = {})
    {
        told.clear();
        HttpClient::singleton().send(request(address, body));
        // Ends with the first answer, which is never empty because it starts with the tag. The
        // limit keeps a lost answer from hanging the test.
        for (int i = 0; i < 10'000 && told.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the real socket
            frame();
        }
        return told;
    }
};

TEST_F(HttpClientTest, AnswersOnTheMainThread)
{
    EXPECT_EQ(answer(server.address("get")), "tag ok 200 get:");
    EXPECT_EQ(answer(server.address("post"), "body"), "tag ok 200 post:body");
    EXPECT_EQ(answer(server.address("missing")), "tag failed 404 no");
    // Compares "tag failed 200" alone and leaves open how much of the body is handed over.
    EXPECT_EQ(answer(server.address("cut")).substr(0, 14), "tag failed 200");
    EXPECT_EQ(answer("http://127.0.0.1:1/"), "tag failed 0 ");
    EXPECT_EQ(answer("file:///etc/hostname"), "tag failed 0 ");
}

TEST_F(HttpClientTest, AFormHoldsFieldsAndFiles)
{
    HttpRequest form = request(server.address("form"));
    // The length is given because the text would otherwise end at its zero byte. The third value
    // makes the field a file.
    form.form = {{"game", "7"}, {"video", std::string("a\0b", 3), "hero.gz"}};
    HttpClient::singleton().send(form);
    for (int i = 0; i < 10'000 && told.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frame();
    }
    EXPECT_NE(told.find("name=\"game\"\r\n\r\n7\r\n"), told.npos) << told;
    EXPECT_NE(told.find("name=\"video\"; filename=\"hero.gz\""), told.npos) << told;
    EXPECT_NE(told.find(std::string("a\0b", 3)), told.npos) << told;
}

TEST_F(HttpClientTest, EndingGivesUpWhatIsUnderWay)
{
    {
        HttpClient client;
        for (int i = 0; i < 20; ++i)
            client.send(request(server.address("get")));
        // No frame runs here, so nothing can be delivered before the client ends. Work it has
        // already posted must then do nothing in the run below.
        std::this_thread::sleep_for(std::chrono::milliseconds(50)); // some answers wait for the next frame
    }
    MainThread::run();
    EXPECT_EQ(told, "");
}

TEST_F(HttpClientTest, NobodyWaitsForAHostThatIsNotFound)
{
    const HangingHost host;
    const std::string address = std::string("http://") + HangingHost::kName;
    patience = {1, 0};
    EXPECT_EQ(answer(address), "tag failed 0 ");
    // With so long a limit, ending cannot be helped by a timeout: it has to give up the search
    // that is still hanging. The loop makes sure that this search has begun.
    patience = {1000, 0};
    HttpClient::singleton().send(request(address));
    for (int i = 0; i < 10'000 && HangingHost::countSearches() < 2; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Singles::endAll();
    EXPECT_EQ(HangingHost::countSearches(), 2);
}
