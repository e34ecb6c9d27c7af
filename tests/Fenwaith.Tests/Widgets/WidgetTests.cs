namespace Fenwaith.Tests;

public sealed class WidgetTests
{
    private readonly List<string> _buttonEvents = [];

    private static Node AddScreen(params ReadOnlySpan<Node> children)
    {
        var screen = new Node("Screen") { new ScreenLayer() };
        foreach (var child in children) screen.Add(child);
        Scenes.Root.Add(screen);
        return screen;
    }

    private Button CreateLoggingButton(string name) => new()
    {
        Pressed = () => _buttonEvents.Add($"{name} pressed"),
        Released = () => _buttonEvents.Add($"{name} released"),
        Clicked = () => _buttonEvents.Add($"{name} clicked"),
        PointerEntered = () => _buttonEvents.Add($"{name} came"),
        PointerLeft = () => _buttonEvents.Add($"{name} went"),
    };

    private string GetEventsAfter(GameHost game, Action action)
    {
        _buttonEvents.Clear();
        action();
        game.Advance(0.02, frameSeconds: 0.02);
        return string.Join(", ", _buttonEvents);
    }

    [Fact]
    public void Widgets_are_placed_in_pixels_relative_to_their_anchors()
    {
        using var game = GameHost.Start();
        var cornerWidget = new Node("Corner", size: new(100, 50));
        cornerWidget.Area.AnchorLow = new(1, 1);
        cornerWidget.Area.AnchorHigh = new(1, 1);
        cornerWidget.Area.Pivot = new(1, 1);
        cornerWidget.Area.OffsetLow = new(-20, -10);
        var panel = new Node("Panel", position: new(-700, 0, 0), size: new(200, 100)) { new Node("Inside") };
        panel.Child(0).Area.Stretch(margin: 10);
        AddScreen(cornerWidget, panel);
        game.Advance(0.02);
        Assert.Equal((new(1580, 890), new(1480, 840)), (cornerWidget.Area.TopRight, cornerWidget.Area.BottomLeft));
        Assert.Equal(new(100, 450, 0), panel.Position);
        Assert.Equal(new(180, 80), panel.Child(0).Area.Size);
        Assert.True(panel.Area.Contains(new(1, 401)) && !panel.Area.Contains(new(1, 399)));

        game.Resize(1024, 768); // anchors depend on the window's aspect ratio
        game.Advance(0.02);
        Assert.Equal((new(1580, 1190), new(100, 600, 0)), (cornerWidget.Area.TopRight, panel.Position));
    }

    [Fact]
    public void Every_press_is_followed_by_a_release_but_only_a_release_above_the_button_clicks()
    {
        using var game = GameHost.Start();
        AddScreen(
            new Node("A", position: new(-200, 0, 0)) { CreateLoggingButton("A"), new Node("Text") { new Image { BlocksPointer = true } } },
            new Node("B", position: new(200, 0, 0)) { CreateLoggingButton("B") });
        game.Advance(0.02);
        Assert.Equal("A came", GetEventsAfter(game, () => game.MovePointer(new(600, 450))));
        Assert.Equal("A pressed", GetEventsAfter(game, () => game.PressPointer()));
        Assert.Equal("A went, B came", GetEventsAfter(game, () => game.MovePointer(new(1000, 450))));
        Assert.Equal("A released", GetEventsAfter(game, () => game.ReleasePointer()));
        var eventsInOneFrame = GetEventsAfter(game, () => { game.PressPointer(); game.ReleasePointer(); });
        Assert.Equal("B pressed, B released, B clicked", eventsInOneFrame);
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
        var cover = new Node("Cover") { new Image { BlocksPointer = true } };
        var buttonImage = new Image();
        AddScreen(new Node("Button") { buttonImage, CreateLoggingButton("A") }, cover);
        var uncoveredNode = new Node("Free", position: new(500, 0, 0)) { CreateLoggingButton("B") };
        Scenes.Root.Add(new Node("Upper") { new ScreenLayer { DrawingOrder = 5 }, uncoveredNode });
        game.Advance(0.02);
        Assert.Equal("", GetEventsAfter(game, () => game.MovePointer(new(800, 450))));
        Assert.Equal("A came", GetEventsAfter(game, () => { cover.IsOn = false; game.Advance(0.02); }));
        // A button can't be clicked while its image is hidden.
        Assert.Equal("A went", GetEventsAfter(game, () => { buttonImage.IsEnabled = false; game.Advance(0.02); }));
        Assert.Equal("B came", GetEventsAfter(game, () => game.MovePointer(new(1300, 450))));
    }

    [Fact]
    public void Layers_are_sorted_by_order_and_texts_by_distance()
    {
        using var game = GameHost.Start();
        Component[] components =
        [
            new ScreenLayer { DrawingOrder = 1 },
            new ScreenLayer { DrawingOrder = 1 },
            new ScreenLayer(),
            new ViewportText(),
            new ViewportText(),
        ];
        for (var i = 0; i < components.Length; i++) Scenes.Root.Add(new Node("Thing", position: new(0, 0, -i)) { components[i] });
        game.Advance(0.02);
        var stage = new Stage();
        Widgets.Current.AddToStage(stage);
        Assert.Equal([components[2], components[0], components[1], components[4], components[3]], stage.Widgets);
    }

    [Theory]
    [InlineData("plain", "plain", "")]
    [InlineData("a <b>bold</b> word", "a bold word", "bold")]
    [InlineData("<b>open", "<b>open", "")]
    [InlineData("close</b>", "close</b>", "")]
    [InlineData("<i>x</i> < 3 > 2", "<i>x</i> < 3 > 2", "")]
    [InlineData("<b>a<b>b</b>c</b>", "abc", "abc")]
    [InlineData("<color=#12>x</color>", "<color=#12>x</color>", "")]
    public void Valid_markup_is_applied_and_invalid_markup_is_shown_as_text(string text, string expectedText, string expectedBoldText)
    {
        var (shownText, boldText) = ("", "");
        RichText.Read(text, (character, _, isBold) => { shownText += character; if (isBold) boldText += character; });
        Assert.Equal((expectedText, expectedBoldText), (shownText, boldText));
        shownText = "";
        RichText.Read(RichText.Escape(text), (character, _, _) => shownText += character);
        Assert.Equal(text, shownText);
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
        var narrowLabel = new Label { Text = "iiii" };
        var wideLabel = new Label { Text = "WWWW" };
        var russianLabel = new Label { Text = "Дозор" };
        Assert.InRange(narrowLabel.TextSize.X / wideLabel.TextSize.X, 0.15f, 0.4f);
        Assert.InRange(russianLabel.TextSize.X, 2 * 24, 5 * 24);
        var pairWidth = new Label { Text = "AV" }.TextSize.X;
        // Kerning moves the two letters closer together.
        Assert.True(pairWidth < new Label { Text = "A" }.TextSize.X + new Label { Text = "V" }.TextSize.X);
        var clockLabel1 = new Label { Text = "11:11", HasFixedWidthDigits = true };
        var clockLabel2 = new Label { Text = "08:42", HasFixedWidthDigits = true };
        Assert.Equal(clockLabel1.TextSize.X, clockLabel2.TextSize.X, tolerance: 0.01f);
        narrowLabel.FontSize = 48;
        Assert.Equal(2 * new Label { Text = "iiii" }.TextSize.X, narrowLabel.TextSize.X, tolerance: 0.01f);
    }

    [Fact]
    public void Long_text_is_wrapped_or_cut()
    {
        var wrappedLabel = new Label { Text = "One line that is much too long\nand one more", Fit = TextFit.Wrap };
        var cutLabel = new Label { Text = "One line that is much too long", Fit = TextFit.Cut };
        _ = new Node("Wrapped", size: new(150, 100)) { wrappedLabel };
        _ = new Node("Cut", size: new(150, 100)) { cutLabel };
        Assert.Equal(5, wrappedLabel.Layout.LineWidths.Length);
        Assert.InRange(wrappedLabel.TextSize.X, 80, 150);
        Assert.Equal(1, cutLabel.Layout.LineWidths.Length);
        Assert.InRange(cutLabel.TextSize.X, 120, 150);
        Assert.Equal('\u2026', cutLabel.Layout.Letters[^1].Character);
    }
}
