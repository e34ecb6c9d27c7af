namespace Fenwaith.Tests;

public sealed class WindowInputTests(WindowInputTests.Place place) : IClassFixture<WindowInputTests.Place>
{
    /// <summary>
    /// The input at the real window, and what the game should report then: + means pressed, - means released. All input of one line arrives
    /// at once, as between two slow frames. The other words are explained in <see cref="VirtualDesktop"/>. Each case leaves all keys
    /// released.
    /// </summary>
    private static readonly Dictionary<string, (string Hands, string Game)[]> _inputsByCase = new()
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
            ("+RightAlt +Enter -Enter -RightAlt",       "sends Hi"), // this Alt key types characters
            ("+Escape -Escape",                         ""),
        ],
    };

    public static IEnumerable<TheoryDataRow<string>> Cases => VirtualDesktop.Missing is { } missing
        ? [new("") { TestDisplayName = missing, Label = "", Skip = missing }]
        : _inputsByCase.Keys.Select(static what => new TheoryDataRow<string>(what) { Label = what });

    [Theory]
    [MemberData(nameof(Cases))]
    public void Game_reports_the_input_made_at_the_real_window(string what)
    {
        foreach (var (hands, expected) in _inputsByCase[what])
        {
            var heard = (place.Desktop ??= new()).Do(hands, expected);
            if (heard != expected) place.Dispose(); // otherwise the next case would start with pressed keys
            Assert.Equal($"{hands}: {expected}", $"{hands}: {heard}");
        }
    }

    /// <summary>The window that all cases share, because opening one takes a second.</summary>
    public sealed class Place : IDisposable
    {
        internal VirtualDesktop? Desktop { get; set; }

        public void Dispose()
        {
            Desktop?.Dispose();
            Desktop = null;
        }
    }
}
