#pragma once
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Node.h"

#include <map>
#include <memory>

struct SkeletonData;

// A figure of bones that carry pictures and move by keyed curves. Its look comes from two files: the skeleton (JSON:
// bones, slots, skins, animations) and the atlas, which names the regions of pictures. A figure whose files are missing
// shows nothing but keeps time and reports its passes, so that whoever waits for the end of an animation goes on.
class Skeleton : public Node {
public:
    Skeleton(const std::string& skeletonFile, const std::string& atlasFile, float scale = 1);
    ~Skeleton() override;
    const char* kind() const override { return "skeleton"; }

    enum class Loop { Once, Forever };
    bool setAnimation(const std::string& name, Loop loop); // false: it has none of that name
    const std::string& getAnimation() const { return m_animation; }
    std::vector<std::string> getAnimations() const;
    bool setSkin(const std::string& name);
    void setTimeScale(float scale) { m_timeScale = scale; }
    void setFlip(bool x, bool y);
    // At the end of every pass. It may set the next animation or remove the figure.
    void setCompleteFunction(std::function<void()> function) { m_onComplete = std::move(function); }

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    Skeleton(std::shared_ptr<const SkeletonData> data, float scale);
    void pose();
    std::shared_ptr<const SkeletonData> m_data;
    std::vector<Mat4> m_bones; // as posed, in node space
    std::string m_animation, m_skin;
    std::function<void()> m_onComplete;
    float m_scale = 1, m_timeScale = 1, m_time = 0;
    Loop m_loop = Loop::Once;
    bool m_playing = false, m_flipX = false, m_flipY = false;
};

// Skeletons by their files, parsed once.
class SkeletonCache final : public Single<SkeletonCache> {
public:
    std::shared_ptr<const SkeletonData> get(const std::string& skeletonFile, const std::string& atlasFile);
    void purge() { m_data.clear(); }

private:
    std::map<std::pair<std::string, std::string>, std::shared_ptr<const SkeletonData>> m_data;
};
