/*
 * Checks sliding panels and the memory use of an idle page. The first test drives a panel through
 * the animator's "State" value and reads its visual offset, which is 640 while hidden and 0 when
 * open, along with the number of clicks that Escape has caused. The second fills a page with a
 * text field, a long list and a modal window, lets it settle, and then measures allocations over
 * further frames.
 */
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PanelTests
{
    private static Node AddScreen(params ReadOnlySpan<Node> parts)
    {
        var screen = new Node("Screen") { new ScreenLayer() }.WithChildren(parts);
        Scenes.Root.Add(screen);
        return screen;
    }

    /// <summary>Tests panels that slide in and out, that reverse halfway, and that ignore keys while hidden.</summary>
    [Fact]
    public void Panels_slide_from_their_current_position()
    {
        using var game = GameHost.Start();
        var pressCount = 0;
        var button = new Button { Key = Key.Escape, Clicked = () => pressCount++ };
        var animator = new Animator();
        var panel = new Node("Panel", size: new(300, 300)) { button }
            .Pin(PinPoint.Right, insetX: 30)
            .SlideFrom(SlideAnimations.RightOfScreen, animator);
        AddScreen(panel);
        // Returns the total number of clicks so far, not those of this press. The final 1
        // therefore also confirms that the presses while hidden did nothing.
        int PressEscape()
        {
            game.Press(Key.Escape);
            game.Advance(0.02);
            game.Release(Key.Escape);
            game.Advance(0.02);
            return pressCount;
        }

        game.Advance(0.02);
        // Tuple elements are evaluated from left to right, so the offset is read before
        // PressEscape advances the game.
        Assert.Equal((640, 0), (panel.Area.VisualOffset.X, PressEscape()));
        animator.Set("State", 1);
        game.Advance(0.1);
        var halfwayX = panel.Area.VisualOffset.X;
        Assert.InRange(halfwayX, 10, 300);
        animator.Set("State", 0);
        // No frame has run since the state changed, so a reversal that jumped to an end position
        // would show here.
        Assert.Equal(halfwayX, panel.Area.VisualOffset.X);
        game.Advance(0.2);
        Assert.Equal((640, 0), (panel.Area.VisualOffset.X, PressEscape()));
        animator.Set("State", 1);
        game.Advance(0.3);
        Assert.Equal((0, 1), (panel.Area.VisualOffset.X, PressEscape()));
    }

    [Fact]
    public void Open_page_allocates_no_memory_while_nothing_changes()
    {
        using var game = GameHost.Start();
        var entry = new TextEntry { Text = "Kestrel" };
        var rows = new RowList
        {
            CreateRow = static () => new Node("Row") { new Label(), new Button() },
            FillRow = static (row, index) => row.Get<Label>()!.Text = $"{index}",
        };
        rows.Show(1000);
        AddScreen(Layout.Column(TextFields.BuildField(entry), ScrollViews.BuildList(rows)).Size(500, 700));
        var resumeButton = Buttons.BuildPrimaryButton(UiText.Resume, static () => { });
        Scenes.Root.Add(
            Dialogs.BuildModalWindow("Window", new EmptyComponent(), Layout.Column(resumeButton).With(Frames.CreateWindowBackground())));
        entry.Focus();
        // The key is not released, so the measured frames include a held key in a focused field.
        game.Press(Key.W);
        // Gives one-time work, such as creating rows and opening the window, time to finish before
        // anything is measured.
        game.Advance(2);
        // When memory is low, .NET frees its pooled arrays and allocates them again once, so the lowest of three results counts.
        Assert.InRange(Enumerable.Range(0, 3).Min(_ => MeasureAllocatedBytes()), 0, 1000); // at most 1,000 bytes in 120 frames

        long MeasureAllocatedBytes()
        {
            // This counter covers the current thread only, so allocations of tests on other
            // threads don't disturb the result.
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            game.Advance(2);
            return GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        }
    }

    private sealed class EmptyComponent : Component;
}
