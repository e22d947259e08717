package standin;

import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;
import java.util.stream.Collectors;

/** What the stand-ins for the app's classes were asked, for the tests to read. */
public class Calls {
    private static final List<String> calls = new ArrayList<>();

    public static void load(String library) { System.load(library); }

    public static void note(String method, Object... arguments) {
        calls.add(method + Arrays.stream(arguments).map(String::valueOf).collect(Collectors.joining(",", "(", ")")));
    }

    /** All since the last time: "a(1,2) b()". */
    public static String take() {
        String all = String.join(" ", calls);
        calls.clear();
        return all;
    }
}
