#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"
#include "Engine/Scene/Placement.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Action;
class ProgramState;
class Renderer;

// What a designer's custom property text becomes: every node made from a layout carries one as its user object.
class LayoutProperty final : public Object {
public:
    explicit LayoutProperty(std::string value) : text(std::move(value)) {}
    std::string text;
    bool hasSound = false; // its parent sounds when it is pressed
    std::string sound;     // a file; empty: the sound whose number is the node's tag
};

// One thing in the scene. A parent holds its children; whoever else keeps a plain pointer must not outlive them.
// Callers may rely on: any node may be added, removed or stopped inside any callback, the one that is running
// included; a node that is taken out lives until the end of the frame.
class Node : public Object {
public:
    Node();
    ~Node() override;
    virtual const char* kind() const { return "node"; } // as layout files call it

    // Identity
    const std::string& getName() const { return m_name; }
    void setName(std::string name) { m_name = std::move(name); }
    int getTag() const { return m_tag; }
    void setTag(int tag) { m_tag = tag; }
    Object* getUserObject() const { return m_userObject.get(); }
    void setUserObject(Ref<Object> object) { m_userObject = std::move(object); }

    // Tree
    enum class Removal { ForGood, Moved }; // a moved node keeps its actions and scheduled calls
    void addChild(Ref<Node> child);
    virtual void addChild(Ref<Node> child, int z); // a scroll view puts it into what scrolls
    void addChild(Ref<Node> child, int z, int tag);
    void removeFromParent(Removal removal = Removal::ForGood);
    virtual void removeAllChildren();
    Node* getParent() const { return m_parent; }
    const std::vector<Ref<Node>>& getChildren() const; // in drawing order
    Node* getChildByTag(int tag) const;
    Node* getChildByName(std::string_view name) const;
    Node* findByName(std::string_view name) const; // depth first, anywhere below
    void setLocalZOrder(int z);                    // among equals it is now the last one added
    void toFront();                                // over all others of its order
    int getLocalZOrder() const { return m_localZ; }
    void setGlobalZOrder(float z);
    float getGlobalZOrder() const { return m_globalZ; }

    // Place and look
    virtual void setPosition(Vec2 position);
    Vec2 getPosition() const { return m_position; }
    void setPositionZ(float z);
    float getPositionZ() const { return m_positionZ; }
    virtual void setAnchorPoint(Vec2 anchor);
    Vec2 getAnchorPoint() const { return m_anchor; }
    void setIgnoreAnchorForPosition(bool ignore);
    bool isIgnoringAnchorForPosition() const { return m_ignoreAnchor; }
    virtual void setContentSize(Size size);
    Size getContentSize() const { return m_size; }
    virtual void setScale(float scale) { setScale(scale, scale); }
    virtual void setScale(float x, float y);
    float getScaleX() const { return m_scale.x; }
    float getScaleY() const { return m_scale.y; }
    virtual void setRotation(float degrees);
    float getRotation() const { return m_rotation.z; }
    void setRotation3D(Vec3 degrees);
    Vec3 getRotation3D() const { return m_rotation; }
    void setSkew(float xDegrees, float yDegrees);
    void setPlacement(const Placement& placement); // followed when a widget above lays its children out
    const Placement& getPlacement() const;
    void setAdditionalTransform(const Mat4* transform); // applied before the node's own; null: none
    virtual void setVisible(bool visible);
    bool isVisible() const { return m_visible; }
    bool isShown() const; // visible together with all its ancestors
    virtual void setColor(Color color);
    Color getColor() const { return m_color; }
    virtual void setOpacity(uint8_t opacity);
    uint8_t getOpacity() const { return m_opacity; }
    void setCascadeColor(bool cascade);
    bool isCascadingColor() const { return m_cascadeColor; }
    void setCascadeOpacity(bool cascade);
    bool isCascadingOpacity() const { return m_cascadeOpacity; }
    // With what cascades from above; alpha is the opacity.
    Color getDisplayedColor() const { return m_displayed; }
    void setCameraMask(unsigned mask, bool children = true);
    unsigned getCameraMask() const { return m_cameraMask; }
    virtual void setProgramState(Ref<ProgramState> state);
    ProgramState* getProgramState() const { return m_programState.get(); }
    virtual Node* getInnerRenderer() { return this; } // the node that draws it: greying and shaders go there

    // Coordinates. World means design units of the view.
    // What is mirrored is read from the right: places in it, its children's and points, count from its right edge. So
    // who places things need not know how the player reads. What is drawn there, words and pictures, isn't mirrored.
    virtual void setMirrored(bool mirrored);
    bool isMirrored() const { return m_mirrored; }
    const Mat4& getNodeToParent() const;
    Mat4 getNodeToWorld() const;
    Vec2 toNodeSpace(Vec2 world) const;
    Vec2 toWorldSpace(Vec2 point) const;
    Rect getBoundingBox() const; // in the parent's space

    // Scene membership. `onEnter` and `onExit` run when the node enters or leaves the running scene.
    virtual void onEnter();
    virtual void onExit();
    bool isRunning() const { return m_running; }
    bool isLeavingForGood() const { return m_leavingForGood; } // inside `onExit` and the exit callback
    void setOnExitCallback(std::function<void()> callback) { m_onExit = std::move(callback); }
    const std::function<void()>& getOnExitCallback() const { return m_onExit; }

    // Actions
    Action* runAction(Ref<Action> action);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    size_t getRunningActions() const;

    // Scheduled calls: see Scheduler for the rules. They run only while the node is in the running scene.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    virtual void update(float /*seconds*/) {}
    void schedule(std::string key, std::function<void(float)> call, float interval = 0);
    void scheduleOnce(std::string key, std::function<void(float)> call, float delay = 0);
    void unschedule(const std::string& key);
    void unscheduleAll();
    void pause() { m_paused = true; } // this node's actions and scheduled calls
    void resume() { m_paused = false; }
    bool isPaused() const { return m_paused; }

    // Copies the whole tree below, each node with all its properties. Null when this kind can't be cloned.
    Ref<Node> clone() const;

    // Drawing
    virtual void visit(Renderer& renderer, const Mat4& parent, bool parentMoved);
    virtual void draw(Renderer& /*renderer*/, const Mat4& /*nodeToWorld*/) {}
    void drawAsPart(Renderer& renderer, const Mat4& ownerToWorld, Color ownerColor); // see Part
    virtual void layOut() {} // asked for with Director::layOutBeforeDrawing

    // It looks different: the next frame is drawn, if anybody sees it there. Frames without any change are not.
    void changed() const;
    // Whoever is seen shows this node, too, wherever it stands: a button its title, a camera what the others don't see.
    // Null when that one ends.
    void setShownBy(const Node* other) { m_shower = other; }
    static void sceneChanged() { s_changed = true; } // something that many nodes may show
    static bool takeChanged() { return std::exchange(s_changed, false); }

protected:
    // The steps of `clone`. An override copies what its own class adds and calls its base.
    virtual Ref<Node> createCloneInstance() const;
    virtual void copyProperties(const Node& model);
    virtual void copyChildren(const Node& model);
    virtual void onChildRemoved(Node& /*child*/) {}
    virtual void updateDisplayedColor(Color parent); // with what cascades from the parent
    void moved();                                    // the transform has changed

private:
    friend class Director; // enters and leaves the running scene
    void enter();
    void exit(Removal removal);
    void cleanUp();
    void sortChildren() const;
    void refreshDisplayedColor();
    void childrenMoved();
    Vec2 fromEdge(Vec2 point) const;

    std::string m_name;
    int m_tag = -1, m_localZ = 0;
    float m_globalZ = 0;
    Vec2 m_position, m_anchor, m_scale{1, 1}, m_skew;
    float m_positionZ = 0;
    Vec3 m_rotation;
    Size m_size;
    Color m_color, m_displayed; // the opacity stands apart in m_opacity
    uint8_t m_opacity = 255;
    unsigned short m_cameraMask = 1;
    bool m_visible = true, m_ignoreAnchor = false, m_cascadeColor = false, m_cascadeOpacity = false;
    bool m_running = false, m_paused = false, m_leavingForGood = false;
    bool m_mirrored = false, m_hasActions = false, m_hasCalls = false, m_hasListeners = false;
    mutable bool m_unsorted = false, m_localDirty = true;
    bool m_worldDirty = true;
    friend class ActionManager;
    friend class Scheduler;
    friend class EventDispatcher;

    Node* m_parent = nullptr;
    const Node* m_shower = nullptr; // null: its place in the tree decides whether it is seen
    mutable std::vector<Ref<Node>> m_children;
    mutable Mat4 m_nodeToParent;
    Mat4 m_nodeToWorld;
    std::unique_ptr<Mat4> m_additional;
    std::unique_ptr<Placement> m_placement;
    Ref<Object> m_userObject;
    Ref<ProgramState> m_programState;
    std::function<void()> m_onExit;
    static inline bool s_changed = true;
};
