#include "Host/ScriptDriver.h"

#include "Engine/App/Application.h"
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Core/Number.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Widgets/TextHolder.h"
#include "Engine/Widgets/Widget.h"
#include "Host/MouseWheel.h"
#include "Net/MessageSubject.h"
#include "Protocol/Account/PMCommandMsg.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <mutex>
#include <sstream>
#include <thread>

// Standard input may wait for whoever writes the script; the game goes on meanwhile.
struct ScriptDriver::Lines {
    std::mutex mutex;
    std::deque<std::string> waiting;
    bool ended = false;

    void read(std::istream& in)
    {
        for (std::string line; std::getline(in, line);) {
            const std::lock_guard lock(mutex);
            waiting.push_back(line);
        }
        const std::lock_guard lock(mutex);
        ended = true;
    }
};

ScriptDriver::ScriptDriver(const std::string& file, Host host)
    : m_lines(std::make_shared<Lines>()),
      m_host(std::move(host))
{
    if (file == "-") {
        std::thread([lines = m_lines] { lines->read(std::cin); }).detach();
        return;
    }
    std::ifstream in(file);
    if (!in) fail("cannot read the script " + file);
    m_lines->read(in);
}

ScriptDriver::~ScriptDriver() = default;

ScriptDriver::Step ScriptDriver::fail(const std::string& why)
{
    std::cerr << (m_line.empty() ? "script" : m_line) << ": " << why << '\n';
    m_end = Result::Failed;
    return {};
}

ScriptDriver::Result ScriptDriver::frame(double seconds)
{
    constexpr double kLongestSec = 0.1; // while a picture is saved, the game does not move
    m_now += std::min(seconds, kLongestSec);
    while (!m_end) {
        if (m_step) {
            if (!m_step(m_now) || m_end) break;
            m_step = {};
        }
        const std::lock_guard lock(m_lines->mutex);
        if (m_lines->waiting.empty()) {
            if (m_lines->ended) m_end = Result::Finished;
            break;
        }
        m_line = m_lines->waiting.front();
        m_lines->waiting.pop_front();
        m_step = begin(m_line);
    }
    std::cout.flush();
    return m_end.value_or(Result::Running);
}

// What is on screen

static Rect boxOf(const Node& node)
{
    const Size size = node.getContentSize();
    return transformed({0, 0, size.w, size.h}, node.getNodeToWorld());
}

static bool isOnScreen(const Node& node)
{
    const Size view = View::singleton().getDesignSize();
    return node.isRunning() && node.isShown() && boxOf(node).intersects({0, 0, view.w, view.h});
}

template <class Visit>
static void eachVisible(Node& node, Visit visit) // the topmost last
{
    if (!node.isVisible()) return;
    visit(node);
    for (const auto& child : node.getChildren())
        eachVisible(*child, visit);
}

using Fits = std::function<bool(Node&, const TextHolder*)>;

static Node* findBelow(Node& root, const Fits& fits)
{
    Node* found = nullptr;
    eachVisible(root, [&](Node& node) {
        if (fits(node, dynamic_cast<TextHolder*>(&node)) && isOnScreen(node)) found = &node;
    });
    return found;
}

static Node* findBelow(Node& root, const std::string& name)
{
    return findBelow(root, [&](Node& node, const TextHolder* text) {
        return node.getName() == name ||
            (text && !name.empty() && (text->getText() == name || text->getLayoutText() == name));
    });
}

static Node* findNamed(const std::string& name)
{
    const size_t slash = name.find('/');
    const std::string screen = name.substr(0, slash);
    const auto screens = Application::current()->getOpenScreens();
    for (auto open = screens.rbegin(); open != screens.rend(); ++open) {
        if (slash != name.npos && open->first != screen) continue;
        if (slash != name.npos) return findBelow(*open->second, name.substr(slash + 1));
        if (open->first == name && isOnScreen(*open->second)) return open->second;
        if (Node* found = findBelow(*open->second, name)) return found;
    }
    if (Node* known = Application::current()->findControl(name)) return known;
    Scene* scene = Director::singleton().getScene();
    return scene ? findBelow(*scene, name) : nullptr;
}

Node* findVisible(const std::string& name)
{
    if (Node* found = findNamed(name)) return found;
    const std::string words = Application::current()->getText(name);
    if (words.empty()) return nullptr;
    if (Node* found = findNamed(words)) return found;
    Scene* scene = Director::singleton().getScene(); // or more follows: "Boats on the Lake: 1 of 2 endings"
    const auto begins = [&](Node&, const TextHolder* text) {
        return text && text->getText().starts_with(words);
    };
    return scene ? findBelow(*scene, begins) : nullptr;
}

std::string describeVisible()
{
    std::ostringstream out;
    Scene* scene = Director::singleton().getScene();
    if (!scene) return {};
    eachVisible(*scene, [&](Node& node) {
        const auto* text = dynamic_cast<TextHolder*>(&node);
        if ((node.getName().empty() && !text) || !isOnScreen(node)) return;
        const Rect box = boxOf(node);
        out << (node.getName().empty() ? "-" : node.getName()) << ' ' << node.kind();
        if (text) out << " \"" << text->getText() << '"';
        out << ' ' << int(box.x) << ' ' << int(box.y) << ' ' << int(box.w) << ' ' << int(box.h) << '\n';
    });
    return out.str();
}

// Commands

static constexpr double kOpeningSec = 0.25;                  // so long windows and rings take
static const auto kStart = std::chrono::steady_clock::now(); // of the program

static std::vector<std::string> split(const std::string& line)
{
    std::istringstream in(line);
    std::vector<std::string> words;
    for (std::string word; in >> word;)
        words.push_back(word);
    return words;
}

static std::optional<float> toNumber(const std::string& text)
{
    float value = 0;
    const auto [end, error] = readNumber(text.data(), text.data() + text.size(), value);
    return error == std::errc{} && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

ScriptDriver::Step ScriptDriver::begin(const std::string& line)
{
    const auto words = split(line);
    if (words.empty() || words[0][0] == '#') return {};
    const std::string& command = words[0];
    const std::string rest =
        words.size() > 1 ? line.substr(line.find(words[1], line.find(command) + command.size())) : "";
    const auto number = toNumber(rest);
    Application& game = *Application::current();

    if (command == "if" && words.size() > 2)
        return findVisible(words[1]) ? begin(rest.substr(rest.find(words[2], words[1].size()))) : Step();
    if (command == "wait") return beginWait(words);
    if (command == "reach") return beginReach(rest);
    if (command == "tap") return beginTap(words);
    if (command == "drag") return beginDrag(words);
    if (command == "type") {
        auto* input = View::singleton().getTextInput();
        if (!input) return fail("no text field has the keyboard");
        input->insert(rest);
    } else if (command == "back") {
        EventDispatcher::singleton().keyPressed(kBackKey);
        EventDispatcher::singleton().keyReleased(kBackKey);
    } else if (command == "open") {
        if (!game.openScreen(rest)) return fail("there is no such screen, or it can't be opened now");
    } else if (command == "wheel" && number) {
        const Size view = View::singleton().getDesignSize();
        turnWheel({view.w / 2, view.h / 2}, *number);
    } else if (command == "pause" && number) {
        m_host.pause(*number);
    } else if (command == "java") {
        if (words.size() < 2 || !m_host.callFromJava(words[1], {words.begin() + 2, words.end()}))
            return fail("Java has no such callback");
    } else if (command == "server") {
        MessageSubject::singleton().send(CMSG_PM_COMMAND{.command = rest});
    } else if (command == "picture") {
        // Later, so that what the last command did is drawn, and what it opened stands in its place.
        return [this, rest, frames = 0, until = m_now + kOpeningSec](double now) mutable {
            Director::singleton().redraw();
            if (++frames < 3 || now < until) return false;
            if (!m_host.savePicture(rest)) fail("cannot write the picture");
            return true;
        };
    } else if (command == "tree") {
        std::cout << describeVisible();
    } else if (command == "state") {
        std::cout << game.describeState() << '\n';
    } else if (command == "time") {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - kStart;
        std::cout << std::fixed << std::setprecision(2) << passed.count() << " s: " << rest << '\n';
    } else if (command == "frames" && number && *number > 0) {
        return [this, began = m_now, before = m_host.countDrawnFrames(), seconds = *number](double now) {
            if (now < began + seconds) return false;
            std::cout << std::fixed << std::setprecision(1)
                      << (m_host.countDrawnFrames() - before) / (now - began) << " frames a second\n";
            return true;
        };
    } else if (command == "sleep" && number) {
        return [until = m_now + *number](double now) { return now >= until; };
    } else if (command == "quit") {
        m_end = Result::Finished;
    } else {
        return fail("unknown command, or a number is missing");
    }
    return {};
}

ScriptDriver::Step ScriptDriver::beginWait(const std::vector<std::string>& words)
{
    if (words.size() < 2) return fail("wait for what?");
    auto seconds = words.size() > 2 ? toNumber(words.back()) : std::nullopt;
    std::string name = words[1]; // a text may have several words
    for (size_t i = 2; i < words.size() - (seconds ? 1 : 0); ++i)
        name += ' ' + words[i];
    return [this, name, until = m_now + seconds.value_or(10)](double now) {
        if (findVisible(name)) return true;
        if (now < until) return false;
        fail(
            "it did not come. There was:\n" + Application::current()->describeState() + '\n' +
            describeVisible());
        return true;
    };
}

ScriptDriver::Step ScriptDriver::beginReach(std::string state)
{
    constexpr double kMostSec = 60;
    return [this, state = std::move(state), until = m_now + kMostSec](double now) {
        const std::string present = Application::current()->describeState();
        if (present.find(state) != present.npos) return true;
        if (now < until) return false;
        fail("it did not come to that. There was:\n" + present + '\n' + describeVisible());
        return true;
    };
}

ScriptDriver::Step ScriptDriver::beginTap(const std::vector<std::string>& words)
{
    std::string name;
    for (size_t i = 1; i < words.size(); ++i)
        name += (i > 1 ? " " : "") + words[i];
    const bool isPlace = words.size() == 3 && toNumber(words[1]) && toNumber(words[2]);
    const auto findPlace = [=]() -> std::optional<Vec2> {
        if (isPlace) return Vec2{*toNumber(words[1]), *toNumber(words[2])};
        const Node* node = findVisible(name);
        if (!node) return {};
        const Size size = node->getContentSize();
        return node->toWorldSpace({size.w / 2, size.h / 2});
    };
    const auto found = findPlace();
    if (!found) return fail("nothing of that name is visible. There was:\n" + describeVisible());
    constexpr double kAimSec = 0.25; // from the eye to the finger, which follows what moves
    return [=, at = *found, frames = 0, aimed = m_now + (isPlace ? 0 : kAimSec),
            until = m_now + kOpeningSec](double now) mutable {
        if (frames == 0) {
            const Vec2 before = std::exchange(at, findPlace().value_or(at));
            if (at != before && now < until) aimed = now + kAimSec;
            if (now < aimed) return false;
            View::singleton().touchBegan(0, View::singleton().toFrame(at));
        }
        if (++frames < 3) return false; // a finger stays for a moment
        View::singleton().touchEnded(0, View::singleton().toFrame(at));
        return true;
    };
}

ScriptDriver::Step ScriptDriver::beginDrag(const std::vector<std::string>& words)
{
    float numbers[5] = {0, 0, 0, 0, 0.3f};
    if (words.size() < 5 || words.size() > 6) return fail("drag x1 y1 x2 y2 [seconds]");
    for (size_t i = 1; i < words.size(); ++i) {
        const auto number = toNumber(words[i]);
        if (!number) return fail("drag x1 y1 x2 y2 [seconds]");
        numbers[i - 1] = *number;
    }
    const Vec2 from{numbers[0], numbers[1]}, to{numbers[2], numbers[3]};
    View::singleton().touchBegan(0, View::singleton().toFrame(from));
    return [from, to, began = m_now, seconds = numbers[4]](double now) {
        const float share = seconds > 0 ? std::min(1.f, float(now - began) / seconds) : 1;
        const Vec2 at = View::singleton().toFrame(from + (to - from) * share);
        View::singleton().touchMoved(0, at);
        if (share < 1) return false;
        View::singleton().touchEnded(0, at);
        return true;
    };
}
