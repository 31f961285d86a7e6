#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/IBaseUIComponent.h"

struct EmojiConfigInfo;

// The faces for a chat, ten to a page. One of a gift pack is grey until the player has the pack; a tap offers it.
class CEmojiUI final : public IBaseUIComponent {
public:
    using Chosen = std::function<void(const std::string& code)>;
    explicit CEmojiUI(Chosen chosen) : IBaseUIComponent("ui/chat_expression.csb"), m_chosen(std::move(chosen))
    {
    }
    void bindController() override;

private:
    void addPage(int page);
    void addDots();
    void click(const EmojiConfigInfo& emoji) const;
    void updateLocks();
    void updateDots();
    Chosen m_chosen;
    std::vector<Ref<Widget>> m_dots;
    std::map<int, Ref<Widget>> m_faces; // by number
};
