#pragma once

int get_random_num(int low, int high);  // low … high − 1
int get_random_num(int n);              // 0 … (n − 1) / 2: scripts count on the half range
