#include "Tests/UI/Samples/Samples.h"

#include "Engine/App/View.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/UIManager.h"

static constexpr int kLevel = 10; // of most screens, too, and their tag
static constexpr char kHolder[] = "holder of a sample";

static std::vector<Sample>& samples()
{
    static std::vector<Sample> all;
    return all;
}

const std::vector<Sample>& Samples::all()
{
    return samples();
}

static void show(const Sample& sample)
{
    static std::function<void()> s_closeLast;
    if (s_closeLast) s_closeLast();
    const Ref<Node> shown(sample.open());
    s_closeLast = [shown, close = sample.close] {
        if (auto* dialog = dynamic_cast<IUniqueDialog*>(shown.get()))
            dialog->closeDirectly();
        else if (close)
            close();
    };
}

Samples::Samples(std::initializer_list<Sample> more)
{
    for (const Sample& sample : more) {
        samples().push_back(sample);
        ScreenClasses::add(sample.name, [sample](const std::any&) { show(sample); });
    }
}

Sample widgetSample(const char* name, std::function<void(Node& holder)> fill)
{
    return {
        name,
        [=] {
            const Size view = View::singleton().getDesignSize();
            auto holder = make<Widget>();
            holder->setPosition({view.w / 2, view.h / 2});
            UIManager::singleton().addGameUI(holder.get(), kLevel);
            holder->setName(kHolder);
            fill(*holder);
            return holder.get();
        },
        [] {
            if (Node* holder = UIManager::singleton().getMainLayer()->getChildByName(kHolder))
                holder->removeFromParent();
        }};
}
