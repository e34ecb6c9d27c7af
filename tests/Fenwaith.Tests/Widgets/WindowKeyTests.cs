namespace Fenwaith.Tests;

/// <summary>Only the topmost window receives keyboard and mouse input.</summary>
public sealed class WindowKeyTests
{
    /// <summary>
    /// Records each press and release of the Space key or left mouse button that it receives, in frames and in physics steps.
    /// </summary>
    private sealed class Gun(string name, List<string> notes) : Component
    {
        public bool IsHeld { get; private set; }

        public override void Frame()
        {
            IsHeld = Controls.IsDown(Key.Space) || Controls.PointerIsDown();
            Note("frame");
        }

        public override void PhysicsStep() => Note("step");

        private void Note(string where)
        {
            if (Controls.WentDown(Key.Space) || Controls.PointerWentDown()) notes.Add($"{name} {where} down");
            if (Controls.WentUp(Key.Space) || Controls.PointerWentUp()) notes.Add($"{name} {where} up");
        }
    }

    private static Node AddWindow(string name, int order, params ReadOnlySpan<Component> parts)
    {
        var window = new Node(name, on: false) { new ScreenLayer { Order = order, IsModal = true } };
        foreach (var part in parts) window.Add(part);
        Scenes.Root.Add(window);
        return window;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Opening_a_window_releases_held_keys_below_it(bool isPointer)
    {
        using var game = GameHost.Start();
        List<string> notes = [];
        Gun gun = new("gun", notes), inWindow = new("window", notes);
        Scenes.Root.Add(new Node("Gun") { gun });
        var window = AddWindow("Window", 5, inWindow);
        void Hold() { if (isPointer) game.PressPointer(); else game.Press(Key.Space); }
        void LetGo() { if (isPointer) game.ReleasePointer(); else game.Release(Key.Space); }
        string Heard()
        {
            notes.Clear();
            game.Advance(0.1, frame: 0.02);
            return string.Join(", ", notes.Order());
        }

        Hold();
        Assert.Equal("gun frame down, gun step down", Heard());
        Assert.True(gun.IsHeld);
        window.IsOn = true;
        Assert.Equal("gun frame up, gun step up", Heard());
        Assert.False(gun.IsHeld || inWindow.IsHeld);
        LetGo();
        Assert.Equal("", Heard());
        Hold();
        Assert.Equal("window frame down, window step down", Heard());
        window.IsOn = false; // as if this key press had closed the window
        Assert.Equal("", Heard());
        LetGo();
        Assert.Equal("", Heard());
        Hold();
        Assert.Equal("gun frame down, gun step down", Heard());
    }

    /// <param name="button">The key assigned to the window's button.</param>
    [Theory]
    [InlineData(true, Key.None, true)]
    [InlineData(false, Key.None, true)]
    [InlineData(false, Key.Space, false)]
    public void Key_held_while_a_window_closes_then_works_in_the_game_unless_it_pressed_a_button(
        bool isFromBefore, Key button, bool counts)
    {
        using var game = GameHost.Start();
        List<string> notes = [];
        var gun = new Gun("gun", notes);
        Scenes.Root.Add(new Node("Gun") { gun });
        var window = AddWindow("Window", 5, new Button { Key = button, Clicked = static () => { } });
        if (isFromBefore) game.Press(Key.Space);
        game.Advance(0.1);
        window.IsOn = true;
        game.Advance(0.1);
        game.Press(Key.Space);
        game.Advance(0.1);
        notes.Clear();
        window.IsOn = false;
        game.Advance(0.1);
        Assert.Equal(counts, gun.IsHeld);
        game.Release(Key.Space);
        game.Advance(0.1);
        Assert.False(gun.IsHeld);
        Assert.Empty(notes);
    }

    [Fact]
    public void Key_presses_the_topmost_button_assigned_to_it()
    {
        using var game = GameHost.Start();
        List<string> pressed = [];
        Button Closing(string name) => new()
        {
            Key = Key.Escape,
            Clicked = () =>
            {
                pressed.Add(name);
                Scenes.Find(name)!.IsOn = false;
            },
        };
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), Closing("Page"), new Node("List") { Closing("List") } });
        var low = AddWindow("Low", 5, Closing("Low"));
        var high = AddWindow("High", 9);
        var slow = AddWindow("Slow", 12, Closing("Slow"), new Fade { FadeOutSeconds = 0.5f });
        low.IsOn = high.IsOn = slow.IsOn = true;
        string Escape()
        {
            pressed.Clear();
            game.Press(Key.Escape);
            game.Advance(0.1);
            game.Release(Key.Escape);
            game.Advance(0.1);
            return string.Join(", ", pressed);
        }

        Fade.Hide(slow); // a window that is fading out is still visible, but ignores input
        game.Advance(0.1);
        Assert.True(slow.IsOn);
        Assert.Equal("", Escape()); // the window on top has no button for this key
        high.IsOn = false;
        Assert.Equal("Low", Escape());
        Assert.Equal("List", Escape());
        Assert.Equal("Page", Escape());
        game.Advance(0.5);
        Assert.False(slow.IsOn);
    }

    [Theory]
    [InlineData(0.3, false)]
    [InlineData(1.5, true)]
    public void Escape_pressed_just_after_a_window_closed_by_itself_does_not_leave_the_page(double secondsLater, bool leaves)
    {
        using var game = GameHost.Start();
        var hasLeft = false;
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), new Button { Key = Key.Escape, Clicked = () => hasLeft = true } });
        var window = AddWindow("Window", 5);
        window.IsOn = true;
        game.Advance(3);
        window.IsOn = false;
        game.Advance(secondsLater);
        game.Press(Key.Escape);
        game.Advance(0.1);
        Assert.Equal(leaves, hasLeft);
        game.Release(Key.Escape);
        game.Advance(0.1);
        game.Press(Key.Escape);
        game.Advance(0.1);
        Assert.True(hasLeft);
    }

    [Fact]
    public void Widgets_behind_a_window_or_almost_invisible_cannot_be_pressed()
    {
        using var game = GameHost.Start();
        var pressed = 0;
        var (outer, inner) = (new Fade(), new Fade());
        var button = new Node("Button") { new Button { Clicked = () => pressed++ } };
        var faint = new Node("Outer") { outer, new Node("Inner") { inner, button } };
        Scenes.Root.Add(new Node("Page") { new ScreenLayer(), faint });
        var window = AddWindow("Window", 5);
        int TapButton()
        {
            pressed = 0;
            game.Tap("Button");
            return pressed;
        }

        Assert.Equal(1, TapButton());
        outer.Opacity = 0.6f;
        Assert.Equal(1, TapButton());
        inner.Opacity = 0.6f; // together, the two opacities are too low
        Assert.Equal(0, TapButton());
        outer.Opacity = inner.Opacity = 1;
        window.IsOn = true;
        Assert.Equal(0, TapButton());
        window.IsOn = false;
        inner.IsFadingOut = true;
        Assert.Equal(0, TapButton());
    }
}
