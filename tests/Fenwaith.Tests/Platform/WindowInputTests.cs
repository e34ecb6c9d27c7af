namespace Fenwaith.Tests;

public sealed class WindowInputTests(WindowInputTests.DesktopFixture fixture) : IClassFixture<WindowInputTests.DesktopFixture>
{
    /// <summary>
    /// For each case, the input at the real window and what the game should report: + means pressed, - means released. All input of one
    /// line arrives at once, as between two slow frames. "other" gives the focus to another program, "game" returns it to the game, and
    /// "list" opens the desktop's list of windows. Each case ends with all keys released.
    /// </summary>
    private static readonly Dictionary<string, (string Input, string ExpectedReport)[]> _inputsByCase = new()
    {
        ["two keys are held and one is released"] =
        [
            ("+W",                                      "+W"),
            ("+D",                                      "+D"),
            ("-W",                                      "-W"),
            ("+W",                                      "+W"),
            ("-D -W",                                   "-D -W"),
        ],
        ["a key is released while another program has the focus"] =
        [
            ("+W",                                      "+W"),
            ("other",                                   "-W"),
            ("-W +D -D game",                           ""),
            ("+W",                                      "+W"),
            ("-W",                                      "-W"),
        ],
        ["Alt+Tab there and back"] =
        [
            ("+W +LeftAlt",                             "+W +LeftAlt"),
            ("list +Tab -Tab -W -LeftAlt other",        "-W -LeftAlt"),
            ("+LeftAlt list +Tab -Tab -LeftAlt game",   ""),
            ("+Enter",                                  "+Enter"),
            ("-Enter",                                  "-Enter"),
        ],
        ["Alt+Tab that returns to the game"] =
        [
            ("+W +LeftAlt",                             "+W +LeftAlt"),
            ("list +Tab -Tab -W -LeftAlt game",         "-W -LeftAlt"),
            ("+Enter",                                  "+Enter"),
            ("-Enter",                                  "-Enter"),
            ("+W",                                      "+W"),
            ("-W",                                      "-W"),
        ],
        ["Alt+Enter toggles full screen, and Enter alone doesn't"] =
        [
            ("+LeftAlt",                                "+LeftAlt"),
            ("+Enter",                                  "full"),
            ("-Enter -LeftAlt",                         "-LeftAlt"),
            ("+LeftAlt +Enter -Enter -LeftAlt",         "+LeftAlt -LeftAlt window"),
            ("+Enter",                                  "+Enter"),
            ("-Enter",                                  "-Enter"),
        ],
        ["a click that gives a battle the focus doesn't fire"] =
        [
            ("battle move",                             "turns"),
            ("other",                                   ""),
            ("game +LeftButton",                        ""),
            ("-LeftButton move",                        "turns"),
            ("+LeftButton",                             "+LeftButton"),
            ("-LeftButton",                             "-LeftButton"),
            ("hangar",                                  ""),
        ],
        ["a held side button doesn't disturb the start of a battle"] =
        [
            ("+SideButton",                             ""),
            ("battle move",                             "turns"),
            ("+LeftButton",                             "+LeftButton"),
            ("-LeftButton move",                        "-LeftButton turns"),
            ("-SideButton move",                        "turns"),
            ("hangar",                                  ""),
        ],
        ["a click that gives the hangar the focus selects a text field"] =
        [
            ("other move",                              ""),
            ("game +LeftButton",                        "+LeftButton"),
            ("-LeftButton",                             "-LeftButton"),
            ("+LeftShift +H -H -LeftShift +I -I",       ""),
            ("+RightAlt +Enter -Enter -RightAlt",       "sends Hi"), // in a text field, the right Alt key doesn't toggle full screen
            ("+Escape -Escape",                         ""),
        ],
    };

    public static IEnumerable<TheoryDataRow<string>> Cases => VirtualDesktop.SkipReason is { } skipReason
        ? [new("") { TestDisplayName = skipReason, Label = "", Skip = skipReason }]
        : _inputsByCase.Keys.Select(static caseName => new TheoryDataRow<string>(caseName) { Label = caseName });

    [Theory]
    [MemberData(nameof(Cases))]
    public void Game_receives_the_input_made_at_the_real_window(string caseName)
    {
        foreach (var (input, expectedReport) in _inputsByCase[caseName])
        {
            var report = (fixture.Desktop ??= new()).SendInput(input, expectedReport);
            // Closes the window, in which keys may still be pressed; the next case opens a new one.
            if (report != expectedReport) fixture.Dispose();
            Assert.Equal($"{input}: {expectedReport}", $"{input}: {report}");
        }
    }

    /// <summary>Keeps one window open for all cases, because opening a window takes a second.</summary>
    public sealed class DesktopFixture : IDisposable
    {
        internal VirtualDesktop? Desktop { get; set; }

        public void Dispose()
        {
            Desktop?.Dispose();
            Desktop = null;
        }
    }
}
