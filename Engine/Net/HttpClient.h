#pragma once
#include "Engine/Core/Single.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

struct HttpRequest;

struct HttpResponse {
    const HttpRequest& request;
    bool ok = false; // it came whole, with a status of 200 to 299
    int status = 0;  // 0: no answer
    std::string body, error;
};

struct HttpRequest {
    std::string address, body; // with a body it is a POST
    bool post = false;
    struct Field {
        std::string name, value, fileName = {}; // with a file's name it is one
    };
    std::vector<Field> form;          // with fields it is a POST of several parts, without `body`
    std::vector<std::string> headers; // "Name: value"
    std::string tag;                  // for the sender's own use
    int connectSec = 3, readSec = 10; // how long it may take
    std::function<void(const HttpResponse&)> done; // once, on the main thread
};

// Requests over HTTP, a few at a time on threads of their own. What is still under way when the client ends is given up
// and tells nobody.
class HttpClient final : public Single<HttpClient> {
public:
    HttpClient();
    ~HttpClient();
    void send(HttpRequest request);
    // Where an address leads, when somebody stands in for a site.
    std::function<std::string(const std::string& address)> route;

private:
    struct Shared;
    std::shared_ptr<Shared> m_shared;
};
