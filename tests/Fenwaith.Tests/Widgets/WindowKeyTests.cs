namespace Fenwaith.Tests;

/// <summary>Only the topmost window receives keyboard and mouse input.</summary>
public sealed class WindowKeyTests
{
    /// <summary>
    /// Records each press and release of the Space key or left mouse button that it receives, in frames and in physics steps.
    /// </summary>
    private sealed class InputRecorder(string name, List<string> inputEvents) : Component
    {
        public bool IsHeld { get; private set; }

        public override void OnFrame()
        {
            IsHeld = Controls.IsDown(Key.Space) || Controls.PointerIsDown();
            RecordInput("frame");
        }

        public override void OnPhysicsStep() => RecordInput("step");

        private void RecordInput(string updateKind)
        {
            if (Controls.WentDown(Key.Space) || Controls.PointerWentDown()) inputEvents.Add($"{name} {updateKind} down");
            if (Controls.WentUp(Key.Space) || Controls.PointerWentUp()) inputEvents.Add($"{name} {updateKind} up");
        }
    }

    private static Node AddWindow(string name, int sortOrder, params ReadOnlySpan<Component> components)
    {
        var window = new Node(name, isOn: false) { new ScreenLayer { DrawingOrder = sortOrder, IsModal = true } };
        foreach (var part in components) window.Add(part);
        Scenes.Root.Add(window);
        return window;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Opening_a_window_releases_held_keys_below_it(bool usesPointer)
    {
        using var game = GameHost.Start();
        List<string> inputEvents = [];
        InputRecorder gameRecorder = new("gun", inputEvents), windowRecorder = new("window", inputEvents);
        Scenes.Root.Add(new Node("Gun") { gameRecorder });
        var window = AddWindow("Window", 5, windowRecorder);
        void PressInput() { if (usesPointer) game.PressPointer(); else game.Press(Key.Space); }
        void ReleaseInput() { if (usesPointer) game.ReleasePointer(); else game.Release(Key.Space); }
        string GetNextEvents()
        {
            inputEvents.Clear();
            game.Advance(0.1, frameSeconds: 0.02);
            return string.Join(", ", inputEvents.Order());
        }

        PressInput();
        Assert.Equal("gun frame down, gun step down", GetNextEvents());
        Assert.True(gameRecorder.IsHeld);
        window.IsOn = true;
        Assert.Equal("gun frame up, gun step up", GetNextEvents());
        Assert.False(gameRecorder.IsHeld || windowRecorder.IsHeld);
        ReleaseInput();
        Assert.Equal("", GetNextEvents());
        PressInput();
        Assert.Equal("window frame down, window step down", GetNextEvents());
        window.IsOn = false; // as if this key press had closed the window
        Assert.Equal("", GetNextEvents());
        ReleaseInput();
        Assert.Equal("", GetNextEvents());
        PressInput();
        Assert.Equal("gun frame down, gun step down", GetNextEvents());
    }

    /// <param name="buttonKey">The key assigned to the window's button.</param>
    [Theory]
    [InlineData(true, Key.None, true)]
    [InlineData(false, Key.None, true)]
    [InlineData(false, Key.Space, false)]
    public void Held_key_reaches_the_game_after_a_window_closes_unless_it_pressed_a_button(
        bool isPressedBeforehand, Key buttonKey, bool isHeldAfterwards)
    {
        using var game = GameHost.Start();
        List<string> inputEvents = [];
        var gameRecorder = new InputRecorder("gun", inputEvents);
        Scenes.Root.Add(new Node("Gun") { gameRecorder });
        var window = AddWindow("Window", 5, new Button { Key = buttonKey, Clicked = static () => { } });
        if (isPressedBeforehand) game.Press(Key.Space);
        game.Advance(0.1);
        window.IsOn = true;
        game.Advance(0.1);
        game.Press(Key.Space);
        game.Advance(0.1);
        inputEvents.Clear();
        window.IsOn = false;
        game.Advance(0.1);
        Assert.Equal(isHeldAfterwards, gameRecorder.IsHeld);
        game.Release(Key.Space);
        game.Advance(0.1);
        Assert.False(gameRecorder.IsHeld);
        Assert.Empty(inputEvents);
    }

    [Fact]
    public void Key_presses_the_topmost_button_assigned_to_it()
    {
        using var game = GameHost.Start();
        List<string> pressedButtons = [];
        Button CreateCloseButton(string name) => new()
        {
            Key = Key.Escape,
            Clicked = () =>
            {
                pressedButtons.Add(name);
                Scenes.Find(name)!.IsOn = false;
            },
        };
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), CreateCloseButton("Page"), new Node("List") { CreateCloseButton("List") } });
        var lowWindow = AddWindow("Low", 5, CreateCloseButton("Low"));
        var highWindow = AddWindow("High", 9);
        var fadingWindow = AddWindow("Slow", 12, CreateCloseButton("Slow"), new Fade { FadeOutSeconds = 0.5f });
        lowWindow.IsOn = highWindow.IsOn = fadingWindow.IsOn = true;
        string PressEscape()
        {
            pressedButtons.Clear();
            game.Press(Key.Escape);
            game.Advance(0.1);
            game.Release(Key.Escape);
            game.Advance(0.1);
            return string.Join(", ", pressedButtons);
        }

        Fade.Hide(fadingWindow); // a window that is fading out is still visible, but ignores input
        game.Advance(0.1);
        Assert.True(fadingWindow.IsOn);
        Assert.Equal("", PressEscape()); // the topmost window has no button for Escape
        highWindow.IsOn = false;
        Assert.Equal("Low", PressEscape());
        Assert.Equal("List", PressEscape());
        Assert.Equal("Page", PressEscape());
        game.Advance(0.5);
        Assert.False(fadingWindow.IsOn);
    }

    [Theory]
    [InlineData(0.3, false)]
    [InlineData(1.5, true)]
    public void Escape_pressed_just_after_a_window_closed_by_itself_does_not_leave_the_page(double delaySeconds, bool shouldLeave)
    {
        using var game = GameHost.Start();
        var hasLeftPage = false;
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), new Button { Key = Key.Escape, Clicked = () => hasLeftPage = true } });
        var window = AddWindow("Window", 5);
        window.IsOn = true;
        game.Advance(3);
        window.IsOn = false;
        game.Advance(delaySeconds);
        game.Press(Key.Escape);
        game.Advance(0.1);
        Assert.Equal(shouldLeave, hasLeftPage);
        game.Release(Key.Escape);
        game.Advance(0.1);
        game.Press(Key.Escape);
        game.Advance(0.1);
        Assert.True(hasLeftPage);
    }

    [Fact]
    public void Widgets_behind_a_window_or_almost_invisible_cannot_be_pressed()
    {
        using var game = GameHost.Start();
        var pressCount = 0;
        var (outerFade, innerFade) = (new Fade(), new Fade());
        var button = new Node("Button") { new Button { Clicked = () => pressCount++ } };
        var fadedNode = new Node("Outer") { outerFade, new Node("Inner") { innerFade, button } };
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), fadedNode });
        var window = AddWindow("Window", 5);
        int TapButton()
        {
            pressCount = 0;
            game.Tap("Button");
            return pressCount;
        }

        Assert.Equal(1, TapButton());
        outerFade.Opacity = 0.6f;
        Assert.Equal(1, TapButton());
        innerFade.Opacity = 0.6f; // combined, the two opacities are too low for the button to react
        Assert.Equal(0, TapButton());
        outerFade.Opacity = innerFade.Opacity = 1;
        window.IsOn = true;
        Assert.Equal(0, TapButton());
        window.IsOn = false;
        innerFade.IsFadingOut = true;
        Assert.Equal(0, TapButton());
    }
}
