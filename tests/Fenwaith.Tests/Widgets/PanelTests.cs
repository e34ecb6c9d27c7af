using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PanelTests
{
    private static Node AddScreen(params ReadOnlySpan<Node> parts)
    {
        var screen = new Node("Screen") { new ScreenLayer() }.And(parts);
        Scenes.Root.Add(screen);
        return screen;
    }

    /// <summary>
    /// Covers panels that slide by state number and by animation name, that reverse halfway, and that ignore keys while hidden.
    /// </summary>
    [Fact]
    public void Panels_slide_from_their_current_position()
    {
        using var game = GameHost.Start();
        var pressed = 0;
        var button = new Button { Key = Key.Escape, Clicked = () => pressed++ };
        var panel = new Node("Panel", size: new(300, 300)) { button }
            .Pin(1, 0.5f, 30)
            .SlidesFrom(Slides.Right, out var slide, "MenuPanelAnim");
        AddScreen(panel);
        int PressEscape()
        {
            game.Press(Key.Escape);
            game.Advance(0.02);
            game.Release(Key.Escape);
            game.Advance(0.02);
            return pressed;
        }

        game.Advance(0.02);
        Assert.Equal((640, 0), (panel.Area.Shift.X, PressEscape()));
        slide.Set("State", 1);
        game.Advance(0.1);
        var halfway = panel.Area.Shift.X;
        Assert.InRange(halfway, 10, 300);
        slide.Play("MenuPanelAnim 0");
        Assert.Equal(halfway, panel.Area.Shift.X);
        game.Advance(0.2);
        Assert.Equal((640, 0), (panel.Area.Shift.X, PressEscape()));
        slide.Play("MenuPanelAnim");
        game.Advance(0.3);
        Assert.Equal((0, 1), (panel.Area.Shift.X, PressEscape()));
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
        AddScreen(Kit.Column(Entries.Field(entry), Scrolls.List(rows)).Size(500, 700));
        var resume = Buttons.Main(Words.Resume, static () => { });
        Scenes.Root.Add(Dialogs.Modal("Window", new EmptyComponent(), Kit.Column(resume).With(Frames.Window())));
        entry.Focus();
        game.Press(Key.W);
        game.Advance(2);
        var before = GC.GetAllocatedBytesForCurrentThread();
        game.Advance(2);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000); // at most 1,000 bytes in 120 frames
    }

    private sealed class EmptyComponent : Component;
}
