#pragma once
class SimpleCSReader;

// Controls that every layout may have and that work by their names alone.

// "full_repeat_image": its picture is repeated over the whole of its parent.
void repeatBackground(const SimpleCSReader& reader);
