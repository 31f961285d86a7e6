#include "LocalServer/Script.h"

#include "Base/SSTimer.h"

#include <sstream>

static std::string trimmed(const std::string& text)
{
    const size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

Script::Script(LocalServer& server) : m_server(server)
{
    server.onCommand("script LINE", "one of a --script, from now on", [this](std::istream& words) {
        std::string line, problem;
        std::getline(words, line);
        if (!load(line, problem)) std::printf("can't be understood: %s\n", problem.c_str());
    });
}

bool Script::load(const std::string& text, std::string& problem)
{
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        line = trimmed(line);
        if (line.empty() || line[0] == '#') continue;
        problem = line;
        if (line.starts_with("refuse every ")) {
            m_server.refuseEvery = std::atoi(line.c_str() + 13);
            continue;
        }
        if (line.starts_with("late ")) {
            m_server.delayMs = std::atoi(line.c_str() + 5) * 1000;
            continue;
        }
        const size_t colon = line.find(':');
        if (colon == line.npos) return false;
        Steps steps;
        std::istringstream words(line.substr(colon + 1));
        for (std::string word; std::getline(words, word, ';');) {
            word = trimmed(word);
            if (word.empty()) continue;
            if (word == "usual" || word == "cut") {
                steps.push_back({word == "cut" ? Step::Cut : Step::Usual});
            } else if (word.starts_with("wait ")) {
                steps.push_back({.kind = Step::Wait, .seconds = std::atoi(word.c_str() + 5)});
            } else {
                steps.push_back({.frame = wireTable().write(word)});
                if (steps.back().frame.empty()) return false;
            }
        }
        const std::string when = trimmed(line.substr(0, colon));
        if (when.starts_with("at ")) {
            m_timed.emplace_back(std::atoi(when.c_str() + 3), steps);
            continue;
        }
        CMsg request;
        const std::string frame = wireTable().write(when);
        if (!request.Create(frame.data(), uint16_t(frame.size()))) return false;
        m_server.once(request.id(), [this, steps](const char* received) { run(steps, received); });
    }
    problem.clear();
    return true;
}

void Script::clientCame()
{
    if (!m_cameMs) m_cameMs = wallClockMs();
    m_cutMs.reset();
}

void Script::update()
{
    for (size_t i = 0; m_cameMs && i < m_timed.size();) {
        const auto [seconds, steps] = m_timed[i];
        if (wallClockMs() < *m_cameMs + seconds * 1000LL) {
            ++i;
            continue;
        }
        m_timed.erase(m_timed.begin() + i);
        run(steps, nullptr);
    }
}

void Script::run(const Steps& steps, const char* request)
{
    const int usualDelayMs = m_server.delayMs;
    for (const Step& step : steps) {
        switch (step.kind) {
        case Step::Say: m_server.deliver(step.frame.data(), uint16_t(step.frame.size())); break;
        case Step::Usual:
            if (request) m_server.answerAsUsual(request);
            break;
        case Step::Wait: m_server.delayMs += step.seconds * 1000; break;
        case Step::Cut: m_cutMs = wallClockMs() + m_server.delayMs; break;
        }
    }
    m_server.delayMs = usualDelayMs;
}

bool Script::wantsCut() const
{
    return m_cutMs && wallClockMs() >= *m_cutMs;
}
