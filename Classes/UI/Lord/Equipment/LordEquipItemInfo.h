#pragma once
#include "UI/Lord/Equipment/LordPieces.h"

// The details of a piece, gem or material, under its row in a grid. An arrow points at it.
class LordEquipItemInfo final : public IBaseUIComponent {
public:
    explicit LordEquipItemInfo(const char* layout) : IBaseUIComponent(layout) {}
    static Ref<Widget> create(const SLordThing& thing, int column);
    void bindController() override;

private:
    void show(const SLordThing& thing, int column);
    void showPieceInfo();
    void showItemInfo();
    void onPutOn();
    SLordThing m_thing;
    List m_effects{ui, "m_pDescListView"}, m_sockets{ui, "m_pListView"};
};
