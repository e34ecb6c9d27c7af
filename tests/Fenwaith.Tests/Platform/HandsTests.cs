namespace Fenwaith.Tests;

public sealed class HandsTests(HandsTests.Place place) : IClassFixture<HandsTests.Place>
{
    /// <summary>
    /// What hands do at the real window, and what the game then takes for pressed: + went down, - came up. All of a line comes at once,
    /// as between two slow frames. <see cref="VirtualDesktop"/> knows the other words. Each case leaves all as it was.
    /// </summary>
    private static readonly Dictionary<string, (string Hands, string Game)[]> _table = new()
    {
        ["two keys at once, one is let go"] =
        [
            ("+W",                                      "+W"),
            ("+D",                                      "+D"),
            ("-W",                                      "-W"),
            ("+W",                                      "+W"),
            ("-D -W",                                   "-D -W"),
        ],
        ["a key comes up while another program has the keys"] =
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
        ["Alt+Tab that stays in the game"] =
        [
            ("+W +LeftAlt",                             "+W +LeftAlt"),
            ("list +Tab -Tab -W -LeftAlt game",         "-W -LeftAlt"),
            ("+Enter",                                  "+Enter"),
            ("-Enter",                                  "-Enter"),
            ("+W",                                      "+W"),
            ("-W",                                      "-W"),
        ],
        ["Alt+Enter fills the screen and leaves it, and Enter alone is Enter"] =
        [
            ("+LeftAlt",                                "+LeftAlt"),
            ("+Enter",                                  "full"),
            ("-Enter -LeftAlt",                         "-LeftAlt"),
            ("+LeftAlt +Enter -Enter -LeftAlt",         "+LeftAlt -LeftAlt window"),
            ("+Enter",                                  "+Enter"),
            ("-Enter",                                  "-Enter"),
        ],
        ["a click brings a battle to the front, and fires nothing"] =
        [
            ("battle move",                             "turns"),
            ("other",                                   ""),
            ("game +LeftButton",                        ""),
            ("-LeftButton move",                        "turns"),
            ("+LeftButton",                             "+LeftButton"),
            ("-LeftButton",                             "-LeftButton"),
            ("hangar",                                  ""),
        ],
        ["a side button is held while a battle begins and the view turns"] =
        [
            ("+SideButton",                             ""),
            ("battle move",                             "turns"),
            ("+LeftButton",                             "+LeftButton"),
            ("-LeftButton move",                        "-LeftButton turns"),
            ("-SideButton move",                        "turns"),
            ("hangar",                                  ""),
        ],
        ["a click brings the hangar to the front and meets a field, where a line is written"] =
        [
            ("other move",                              ""),
            ("game +LeftButton",                        "+LeftButton"),
            ("-LeftButton",                             "-LeftButton"),
            ("+LeftShift +H -H -LeftShift +I -I",       ""),
            ("+RightAlt +Enter -Enter -RightAlt",       "sends Hi"), // that Alt writes letters
            ("+Escape -Escape",                         ""),
        ],
    };

    public static IEnumerable<TheoryDataRow<string>> Cases => VirtualDesktop.Missing is { } missing
        ? [new("") { TestDisplayName = missing, Label = "", Skip = missing }]
        : _table.Keys.Select(static what => new TheoryDataRow<string>(what) { Label = what });

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_game_takes_for_pressed_what_hands_press(string what)
    {
        foreach (var (hands, expected) in _table[what])
        {
            var heard = (place.Desktop ??= new()).Do(hands, expected);
            if (heard != expected) place.Dispose(); // the next case would find its keys down
            Assert.Equal($"{hands}: {expected}", $"{hands}: {heard}");
        }
    }

    /// <summary>One for all cases: it takes a second to open.</summary>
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
