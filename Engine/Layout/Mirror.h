#pragma once
#include "Engine/Scene/Node.h"

struct LayoutNode;

// How a layout looks to who reads from the right. It is drawn for those who read from the left, and its controls become
// mirrored nodes while they are made. A control says what differs:
//   turn=no       neither it nor what it holds turns: a map, a wheel, a figure
//   turn=place    it takes its place in the mirror, what it holds keeps its order: "5 / 8" made of two texts
//   turn=picture  its picture points along the way of reading and is flipped; the index of pictures says so for most
//   turn=yes      on the root of a layout that lies elsewhere than the screens' and turns all the same
namespace mirror {

enum class Turn { Usual, No, Place, Picture, Yes };
Turn turnOf(const LayoutNode& from);

void keepPlace(Node& node, float parentWidth); // where it was drawn, though its parent is mirrored
void turnInside(Node& node, const LayoutNode& from);
void keepInside(Node& node); // its text stays where it was drawn

} // namespace mirror
