#pragma once
#include "UI/Foundation/Controls.h"

// People as screens show them where there is no skeleton: standing pictures that breathe and speak.

Ref<ImageView> makeFigure(const std::string& picture, float side); // its feet are its place
// A lord as he stands there: his skeleton, or his picture. The same one again stays as he is.
void showLord(Node* holder, int figure, float side);
void breathe(Node& figure);
// In the bubble of the layout: "m_pNodeDialog" with "m_pImgDialogBg" and "m_pTextDialog". It is as large as the words
// need, and goes after two seconds.
void say(Controls& ui, const std::string& textId);
void popUp(Node& node, float seconds = 2); // it springs up, and goes by itself
