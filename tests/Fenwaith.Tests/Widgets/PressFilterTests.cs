/*
 * Checks when a click on a widget counts and when it is ignored because the widget has only just
 * appeared. OpenScreen builds a page on which clicking "Before" swaps it for "After" in the same
 * place, and clicking "Caption" changes its words. The widgets made by CreateWidget add their
 * names to a shared list when clicked. ClickAt clears that list, performs timed clicks and returns
 * the names, while tests that use keys or touches read the list directly.
 */
using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>A widget that has just appeared under a resting pointer ignores clicks for a moment. All others react immediately.</summary>
public sealed class PressFilterTests
{
    private readonly List<string> _clickedWidgets = [];
    private Label _captionLabel = null!;
    private Node _replacedWidget = null!;
    private Node _replacementWidget = null!;

    /// <summary>Opens a screen with a widget that is replaced with another when it is clicked.</summary>
    private GameHost OpenScreen()
    {
        var game = GameHost.Start();
        // The lambda reads the fields only when it is clicked, so it can refer to the replacement
        // before that has been created.
        _replacedWidget = CreateWidget("Before", default, () => (_replacedWidget.IsOn, _replacementWidget.IsOn) = (false, true));
        _replacementWidget = CreateWidget("After", default);
        _replacementWidget.IsOn = false;
        // The click changes the words and not just the number, which makes this count as a new
        // button. Changing only the number does not.
        var captionWidget = CreateWidget("Caption", new(300, 0, 0), () => _captionLabel.Text = "Finish now 100");
        captionWidget.Add(new Node("Words") { (_captionLabel = new() { Text = "Upgrade 100" }) });
        Scenes.Root.Add(new Node("Page")
        {
            new ScreenLayer(),
            _replacedWidget,
            _replacementWidget,
            captionWidget,
            CreateWidget("Beside", new(100, 0, 0)),
            CreateWidget("Same", new(-300, 0, 0)),
        });
        // The pointer starts away from the widgets, so a test's first click has to move onto its
        // target.
        game.MovePointer(new(20, 20));
        game.Advance(0.1);
        return game;
    }

    private Node CreateWidget(string name, Vector3 position, Action? onClick = null)
    {
        return new(name, position) { new Button { Clicked = OnClick } };

        void OnClick()
        {
            _clickedWidgets.Add(name);
            onClick?.Invoke();
        }
    }

    /// <summary>
    /// X is measured from the centre of the screen, and Seconds is the wait after the release.
    /// Every click also holds the pointer down for 0.05 seconds, so the next press comes Seconds
    /// after the previous release. The result is empty if no click counted.
    /// </summary>
    private string ClickAt(GameHost game, params ReadOnlySpan<(float X, double Seconds)> clicks)
    {
        _clickedWidgets.Clear();
        foreach (var (x, seconds) in clicks)
        {
            game.MovePointer(new(800 + x, 450));
            game.PressPointer();
            game.Advance(0.05);
            game.ReleasePointer();
            game.Advance(seconds);
        }
        return string.Join(", ", _clickedWidgets);
    }

    [Fact]
    public void Second_half_of_a_double_click_does_not_press_a_new_widget()
    {
        // The third press comes about 0.1 + 0.05 + 0.3 = 0.45 seconds after the swap and is still
        // ignored. Shifts of 5 to 10 pixels don't count as moving to the new widget.
        using (var game = OpenScreen()) Assert.Equal("Before", ClickAt(game, (0, 0.1), (5, 0.3), (-5, 0.3)));
        // After 1.1 seconds the replacement is no longer new, and from then on quick clicks count.
        using (var game = OpenScreen()) Assert.Equal("Before, After, After", ClickAt(game, (0, 1.1), (0, 0.1), (0, 0.1)));
        using (var game = OpenScreen()) Assert.Equal("Caption", ClickAt(game, (300, 0.1), (300, 0.3)));
        using (var game = OpenScreen()) Assert.Equal("Caption, Caption", ClickAt(game, (300, 1.1), (300, 0.3)));
    }

    [Fact]
    public void Unchanged_widgets_and_those_the_pointer_moves_to_react_at_once()
    {
        using var game = OpenScreen();
        Assert.Equal("Same, Same, Same", ClickAt(game, (-300, 0.05), (-300, 0.05), (-300, 0.05)));
        // "After" is only 0.05 seconds old, but the pointer has moved 40 pixels to reach it, so
        // the click counts.
        Assert.Equal("Before, After, Beside", ClickAt(game, (0, 0.05), (40, 0.05), (60, 0.05)));
        _captionLabel.Text = "Upgrade 99";
        game.MovePointer(new(1100, 450));
        // Long enough for the pause caused by the pointer's arrival or the first text change to
        // end, so that only the next change is tested.
        game.Advance(1.5);
        _captionLabel.Text = "Upgrade 98"; // a button remains the same button when its countdown changes
        game.Advance(0.1);
        Assert.Equal("Caption", ClickAt(game, (300, 0.05)));
    }

    /// <summary>A different row appears under the resting pointer, because the list was scrolled or other rows were removed.</summary>
    [Theory]
    [InlineData(true, "Row3")] // the player scrolled the list
    [InlineData(false, "")] // other rows were removed
    public void List_reacts_at_once_only_if_the_player_scrolled_it(bool isScrolledByPlayer, string expectedClicks)
    {
        using var game = GameHost.Start();
        // The list shows three rows of 100 pixels, so the pointer in its centre rests on Row1 at
        // first.
        var rows = Layout.Column([.. Enumerable.Range(0, 20).Select(i => CreateWidget($"Row{i}", default).Height(100))]).Gap(0);
        var list = new Node("List", size: new(100, 300)) { new ScrollArea { Content = rows }, new Clip(), rows };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), list });
        game.MovePointer(new(800, 450));
        game.Advance(2);
        // One wheel step scrolls 90 pixels, so 20 / 9 steps are 200 pixels, or two rows. Removing
        // two rows moves the list equally far, so Row3 ends up under the pointer in both cases and
        // only the cause differs.
        if (isScrolledByPlayer) game.Scroll(-20 / 9f);
        else
        {
            rows.Child(0).Destroy();
            rows.Child(0).Destroy();
        }
        game.Advance(0.4);
        Assert.Equal(expectedClicks, ClickAt(game, (0, 0.05)));
    }

    [Fact]
    public void Widgets_reached_with_keys_react_at_once()
    {
        using var game = OpenScreen();
        var page = Scenes.Find("Page")!;
        var focusRing = new Node("Ring");
        page.Add(focusRing);
        page.Add(new KeyboardNavigation { FocusRing = focusRing });
        // "After" is clicked about 0.3 seconds after it appeared, sooner than the 0.45 seconds at
        // which a pointer click is still ignored. Three presses of Enter give two clicks, because
        // one of them finds no widget to press.
        foreach (var key in (Key[])[Key.Tab, Key.Enter, Key.Enter, Key.Tab, Key.Enter])
        {
            game.Press(key);
            game.Advance(0.05);
            game.Release(key);
            game.Advance(0.05);
        }
        Assert.Equal(["Before", "After"], _clickedWidgets);

        foreach (var name in (string[])["Before", "After"])
            page.Find(name)!.Get<Button>()!.Key = Key.Escape; // buttons that go back one page
        _replacedWidget.IsOn = true;
        _replacementWidget.IsOn = false;
        // Both widgets were switched by hand, so this wait keeps "Before" from being treated as
        // new.
        game.Advance(1);
        // The second click comes 0.05 seconds after the swap and would be ignored for another
        // button. With Escape as its key, the button accepts it.
        Assert.Equal("Before, After", ClickAt(game, (0, 0.05), (0, 0.05)));
    }

    [Fact]
    public void Enter_immediately_answers_a_question_opened_with_Escape()
    {
        using var game = OpenScreen();
        var questionWindow = new Node("Question", isOn: false)
        {
            new ScreenLayer { DrawingOrder = 5, IsModal = true },
            CreateWidget("Quit", default),
        };
        // The page and the window both have a button for Enter, so the result also shows that the
        // modal window keeps the key from the page below.
        _replacedWidget.Get<Button>()!.Key = Key.Enter;
        questionWindow.Child(0).Get<Button>()!.Key = Key.Enter;
        Scenes.Root.Add(questionWindow);
        game.Advance(0.1); // the page has only just appeared
        game.Press(Key.Escape);
        game.Advance(0.05);
        // The test opens the window itself, shortly after Escape went down. That recent key press
        // is what distinguishes this case from a window that opens by itself.
        questionWindow.IsOn = true;
        game.Advance(0.05);
        game.Press(Key.Enter);
        game.Advance(0.05);
        Assert.Equal(["Quit"], _clickedWidgets);
    }

    [Fact]
    public void Window_that_opens_by_itself_ignores_input_briefly_but_battle_controls_never_do()
    {
        using var game = OpenScreen();
        var window = new Node("Window", isOn: false) { new ScreenLayer { DrawingOrder = 5, IsModal = true }, CreateWidget("Yes", default) };
        window.Child(0).Get<Button>()!.Key = Key.Enter;
        Scenes.Root.Add(window);
        game.MovePointer(new(800, 450));
        // Without input for two seconds, the window can't be taken for the player's own doing.
        game.Advance(2);
        window.IsOn = true;
        game.Advance(0.1);
        Assert.Equal("", ClickAt(game, (0, 0.05)));
        // About 0.2 seconds after opening, the button's key is ignored just like the pointer.
        game.Press(Key.Enter);
        game.Advance(0.1);
        game.Release(Key.Enter);
        Assert.Equal("", string.Join(", ", _clickedWidgets));
        game.Advance(1);
        game.Press(Key.Enter);
        game.Advance(0.1);
        Assert.Equal("Yes", string.Join(", ", _clickedWidgets));

        var fireCount = 0;
        window.Child(0).Get<Button>()!.Clicked = null;
        // A button that acts on Pressed instead of Clicked is not filtered, so it fires 0.1
        // seconds after the window reappears.
        window.Child(0).Get<Button>()!.Pressed = () => fireCount++;
        window.IsOn = false;
        game.Advance(0.1);
        window.IsOn = true;
        game.Advance(0.1);
        ClickAt(game, (0, 0.05));
        Assert.Equal(1, fireCount);
    }

    [Fact]
    public void Touches_of_a_second_finger_are_filtered_too()
    {
        using var game = OpenScreen();
        for (var tapIndex = 0; tapIndex < 2; tapIndex++)
        {
            // The mouse pointer still rests in the corner, so the filter has to work from the
            // finger's own position. The second tap is one pixel away and follows 0.1 seconds
            // after the first.
            game.Touch(2, new(800 + tapIndex, 450));
            game.Advance(0.05);
            game.LiftFinger(2);
            game.Advance(0.1);
        }
        Assert.Equal(["Before"], _clickedWidgets);
        game.Advance(20);
        game.Touch(2, new(800, 450));
        game.Advance(0.05);
        game.LiftFinger(2);
        game.Advance(0.1);
        Assert.Equal(["Before", "After"], _clickedWidgets);
    }
}
