#pragma once

#include <vector>

int get_random_num(int low, int high);  // low … high − 1
int get_random_num(int n);              // 0 … (n − 1) / 2: scripts count on the half range

// Of a list that isn't empty.
template <class T>
const T& anyOf(const std::vector<T>& choices) {
    return choices[get_random_num(0, static_cast<int>(choices.size()))];
}
