namespace Fenwaith.Tests;

public sealed class WidgetTests
{
    private readonly List<string> _lines = [];

    private static Node AddScreen(params ReadOnlySpan<Node> children)
    {
        var screen = new Node("Screen") { new ScreenLayer() };
        foreach (var child in children) screen.Add(child);
        Scenes.Root.Add(screen);
        return screen;
    }

    private Button CreateLoggingButton(string name) => new()
    {
        Pressed = () => _lines.Add($"{name} pressed"),
        Released = () => _lines.Add($"{name} released"),
        Clicked = () => _lines.Add($"{name} clicked"),
        PointerEntered = () => _lines.Add($"{name} came"),
        PointerLeft = () => _lines.Add($"{name} went"),
    };

    private string GetEventsAfter(GameHost game, Action what)
    {
        _lines.Clear();
        what();
        game.Advance(0.02, frame: 0.02);
        return string.Join(", ", _lines);
    }

    [Fact]
    public void Widgets_are_placed_in_pixels_relative_to_their_anchors()
    {
        using var game = GameHost.Start();
        var corner = new Node("Corner", size: new(100, 50));
        corner.Area.AnchorLow = new(1, 1);
        corner.Area.AnchorHigh = new(1, 1);
        corner.Area.Pivot = new(1, 1);
        corner.Area.OffsetLow = new(-20, -10);
        var panel = new Node("Panel", at: new(-700, 0, 0), size: new(200, 100)) { new Node("Inside") };
        panel.Child(0).Area.Stretch(margin: 10);
        AddScreen(corner, panel);
        game.Advance(0.02);
        Assert.Equal((new(1580, 890), new(1480, 840)), (corner.Area.Corner(2), corner.Area.Corner(0)));
        Assert.Equal(new(100, 450, 0), panel.Position);
        Assert.Equal(new(180, 80), panel.Child(0).Area.Size);
        Assert.True(panel.Area.Contains(new(1, 401)) && !panel.Area.Contains(new(1, 399)));

        game.Resize(1024, 768); // anchors depend on the window's aspect ratio
        game.Advance(0.02);
        Assert.Equal((new(1580, 1190), new(100, 600, 0)), (corner.Area.Corner(2), panel.Position));
    }

    [Fact]
    public void Every_press_is_followed_by_a_release_but_only_a_release_above_the_button_clicks()
    {
        using var game = GameHost.Start();
        AddScreen(
            new Node("A", at: new(-200, 0, 0)) { CreateLoggingButton("A"), new Node("Text") { new Image { Blocks = true } } },
            new Node("B", at: new(200, 0, 0)) { CreateLoggingButton("B") });
        game.Advance(0.02);
        Assert.Equal("A came", GetEventsAfter(game, () => game.MovePointer(new(600, 450))));
        Assert.Equal("A pressed", GetEventsAfter(game, () => game.PressPointer()));
        Assert.Equal("A went, B came", GetEventsAfter(game, () => game.MovePointer(new(1000, 450))));
        Assert.Equal("A released", GetEventsAfter(game, () => game.ReleasePointer()));
        var inOneFrame = GetEventsAfter(game, () => { game.PressPointer(); game.ReleasePointer(); });
        Assert.Equal("B pressed, B released, B clicked", inOneFrame);
        Assert.Equal("B pressed", GetEventsAfter(game, () => game.PressPointer()));
        Scenes.Find("B")!.IsOn = false;
        Assert.Equal("B went, B released", GetEventsAfter(game, () => game.ReleasePointer()));
        Controls.IsPointerCaptured = true;
        Assert.Equal("", GetEventsAfter(game, () => { game.MovePointer(new(600, 450)); game.PressPointer(); }));
    }

    [Fact]
    public void Topmost_widget_receives_the_pointer()
    {
        using var game = GameHost.Start();
        var cover = new Node("Cover") { new Image { Blocks = true } };
        var hidden = new Image();
        AddScreen(new Node("Button") { hidden, CreateLoggingButton("A") }, cover);
        var uncovered = new Node("Free", at: new(500, 0, 0)) { CreateLoggingButton("B") };
        Scenes.Root.Add(new Node("Upper") { new ScreenLayer { Order = 5 }, uncovered });
        game.Advance(0.02);
        Assert.Equal("", GetEventsAfter(game, () => game.MovePointer(new(800, 450))));
        Assert.Equal("A came", GetEventsAfter(game, () => { cover.IsOn = false; game.Advance(0.02); }));
        // A button can't be clicked while its image is hidden.
        Assert.Equal("A went", GetEventsAfter(game, () => { hidden.IsEnabled = false; game.Advance(0.02); }));
        Assert.Equal("B came", GetEventsAfter(game, () => game.MovePointer(new(1300, 450))));
    }

    [Fact]
    public void Layers_are_sorted_by_order_and_texts_by_distance()
    {
        using var game = GameHost.Start();
        Component[] things =
        [
            new ScreenLayer { Order = 1 },
            new ScreenLayer { Order = 1 },
            new ScreenLayer(),
            new ViewportText(),
            new ViewportText(),
        ];
        for (var i = 0; i < things.Length; i++) Scenes.Root.Add(new Node("Thing", at: new(0, 0, -i)) { things[i] });
        game.Advance(0.02);
        var stage = new Stage();
        Widgets.Fill(stage);
        Assert.Equal([things[2], things[0], things[1], things[4], things[3]], stage.Widgets);
    }

    [Theory]
    [InlineData("plain", "plain", "")]
    [InlineData("a <b>bold</b> word", "a bold word", "bold")]
    [InlineData("<b>open", "<b>open", "")]
    [InlineData("close</b>", "close</b>", "")]
    [InlineData("<i>x</i> < 3 > 2", "<i>x</i> < 3 > 2", "")]
    [InlineData("<b>a<b>b</b>c</b>", "abc", "abc")]
    [InlineData("<color=#12>x</color>", "<color=#12>x</color>", "")]
    public void Valid_markup_is_applied_and_invalid_markup_is_shown_as_text(string text, string shown, string bold)
    {
        var (letters, strong) = ("", "");
        RichText.Read(text, (letter, _, isStrong) => { letters += letter; if (isStrong) strong += letter; });
        Assert.Equal((shown, bold), (letters, strong));
        letters = "";
        RichText.Read(RichText.Escape(text), (letter, _, _) => letters += letter);
        Assert.Equal(text, letters);
    }

    [Fact]
    public void Colour_tags_can_be_nested()
    {
        List<Color?> colors = [];
        RichText.Read("a<color=red>b<color=#00ff0080>c</color>d</color>", (_, color, _) => colors.Add(color));
        Assert.Equal([null, 0xFF0000, new Color(0, 1, 0, 128 / 255f), 0xFF0000], colors);
    }

    [Fact]
    public void Text_size_is_known_without_a_window()
    {
        var narrow = new Label { Text = "iiii" };
        var wide = new Label { Text = "WWWW" };
        var russian = new Label { Text = "Дозор" };
        Assert.InRange(narrow.TextSize.X / wide.TextSize.X, 0.15f, 0.4f);
        Assert.InRange(russian.TextSize.X, 2 * 24, 5 * 24);
        var together = new Label { Text = "AV" }.TextSize.X;
        // Kerning moves the two letters closer together.
        Assert.True(together < new Label { Text = "A" }.TextSize.X + new Label { Text = "V" }.TextSize.X);
        var one = new Label { Text = "11:11", HasFixedWidthDigits = true };
        var eight = new Label { Text = "08:42", HasFixedWidthDigits = true };
        Assert.Equal(one.TextSize.X, eight.TextSize.X, tolerance: 0.01f);
        narrow.FontSize = 48;
        Assert.Equal(2 * new Label { Text = "iiii" }.TextSize.X, narrow.TextSize.X, tolerance: 0.01f);
    }

    [Fact]
    public void Long_text_is_wrapped_or_cut()
    {
        var wrapped = new Label { Text = "One line that is much too long\nand one more", Fit = TextFit.Wrap };
        var cut = new Label { Text = "One line that is much too long", Fit = TextFit.Cut };
        _ = new Node("Wrapped", size: new(150, 100)) { wrapped };
        _ = new Node("Cut", size: new(150, 100)) { cut };
        Assert.Equal(5, wrapped.Layout.LineWidths.Length);
        Assert.InRange(wrapped.TextSize.X, 80, 150);
        Assert.Equal(1, cut.Layout.LineWidths.Length);
        Assert.InRange(cut.TextSize.X, 120, 150);
        Assert.Equal('\u2026', cut.Layout.Letters[^1].Character);
    }
}
