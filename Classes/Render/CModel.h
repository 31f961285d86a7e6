#pragma once
#include "Engine/Layout/Timeline.h"
#include "Engine/Widgets/Widget.h"
#include "Render/CSoldier.h"

// An animated figure on a map, in the city or on a screen: a layout with a timeline, into whose anchors soldiers are
// put. It may have several parts, each a kind of soldier; those that fly have a shadow, too.
class CModel : public Widget {
public:
    using FrameEvent = std::function<void(const std::string& event)>;
    static constexpr float kKeepsAngle = -1;
    // Null: the file is no layout (".csb").
    static Ref<CModel> create(
        Node* parent, const std::string& file, int id, const std::string& face, float angle,
        FrameEvent event = {});
    static Ref<CModel> createArr(
        Node* parent, const std::string& file, const std::vector<int>& ids, const std::string& face,
        float angle, FrameEvent event = {});

    virtual Node* getNodeByName(const std::string& name) const = 0; // null: none
    virtual void setTimeSpeed(float /*speed*/) {}                   // of the layout's animations
    virtual const std::unordered_map<std::string, Node*>& getAllNodes() const = 0;
    virtual void setFrameEventListener(FrameEvent /*event*/) {}

    void setId(int id) { setId(std::vector<int>{id}); }
    void setId(const std::vector<int>& ids); // a soldier's type for each part; 0: none there
    int getId() const { return m_ids.empty() ? 0 : m_ids[0]; }
    CSoldier* getScoldierModel() const; // the first part's; null: it has none
    bool isEagle() const;               // it has a shadow
    void setDirection(float radians);
    // All parts play the animation, the callback comes from each.
    void changeFace(const std::string& animation, float angle = kKeepsAngle, std::function<void()> atEnd = {})
    {
        _changeFace(animation, angle, 0, std::move(atEnd));
    }
    void changeFaceOnce(
        const std::string& animation, float angle = kKeepsAngle, std::function<void()> atEnd = {})
    {
        _changeFace(animation, angle, 1, std::move(atEnd));
    }
    const std::string& getCurActionName() const { return m_actionName; }

protected:
    const std::vector<int>& getIds() const { return m_ids; }
    std::string m_file, m_actionName; // the animation of the layout that was played last

private:
    struct Part {
        Ref<CSoldier> body, shadow;
    };
    void _changeFace(const std::string& animation, float angle, int repeat, std::function<void()> atEnd);
    void addSoldier(Ref<CSoldier>& soldier, const std::string& anchor, int type) const;
    std::vector<int> m_ids;
    std::vector<Part> m_parts;
    std::function<void()> m_atEnd;
};

class CModelCSB : public CModel {
public:
    ~CModelCSB() override;
    void initFromFile(const std::string& file); // without the file it is one anchor for a soldier
    bool PlayAnimation(const std::string& name, Timeline::Loop loop, std::function<void()> atEnd = {});
    void setClickEvent(ClickFunction function);
    Node* getRoot() const { return m_root.get(); }

    Node* getNodeByName(const std::string& name) const override;
    void setTimeSpeed(float speed) override;
    const std::unordered_map<std::string, Node*>& getAllNodes() const override { return m_nodes; }
    void setFrameEventListener(FrameEvent event) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override; // with the layout
    void copyChildren(const Node&) override {}

private:
    void index(Node& node);
    void startTimeline();
    Ref<Node> m_root;
    Ref<Timeline> m_timeline;
    std::unordered_map<std::string, Node*> m_nodes; // below the root; the last one of a name
};
