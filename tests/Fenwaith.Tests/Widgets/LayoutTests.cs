using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class LayoutTests
{
    private static Node Part(float width, float height) => new("Part", size: new(width, height));

    private static Node AddToScreen(Node part)
    {
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), part });
        return part;
    }

    private static (float Left, float Top, float Width, float Height) BoxOf(Node node)
    {
        var corner = node.Area.Corner(1);
        return (corner.X, Screen.Height - corner.Y, node.Area.Size.X, node.Area.Size.Y);
    }

    /// <summary>
    /// If one part of a column is resized, hidden, shown, added, removed or reordered, the others are moved in the same frame.
    /// </summary>
    [Fact]
    public void Change_of_one_part_moves_the_others_in_the_same_frame()
    {
        using var game = GameHost.Start();
        Node first = Part(100, 40), second = Part(60, 20), last = Part(10, 30);
        var label = new Label { Text = "short" };
        var column = AddToScreen(
            Kit.Column(first, Kit.Text(label), Kit.Column(second).Gap(7), last)
                .Gap(10).Pad(5).CrossAlign(-1).Pin(0, 1));
        float GetLastPartTop()
        {
            game.Advance(0.02, frame: 0.02);
            return BoxOf(last).Top;
        }

        var line = MathF.Ceiling(label.TextSize.Y);
        Assert.Equal(5 + 40 + 10 + line + 10 + 20 + 10, GetLastPartTop());
        Assert.Equal((0, 0, 110, GetLastPartTop() + 30 + 5), BoxOf(column));
        first.Area.Size = new(100, 50);
        Assert.Equal(105 + line, GetLastPartTop());
        label.Text = "two\nlines";
        Assert.Equal(105 + MathF.Ceiling(label.TextSize.Y), GetLastPartTop());
        label.Node.IsOn = false;
        Assert.Equal(95, GetLastPartTop());
        second.Parent!.Add(Part(200, 3));
        Assert.Equal((105, 210), (GetLastPartTop(), column.Area.Size.X));
        second.Destroy();
        Assert.Equal(78, GetLastPartTop());
        last.SetSiblingIndex(0);
        Assert.Equal(5, GetLastPartTop());
        last.SetSiblingIndex(-1);
        column.Gap(0);
        Assert.Equal(58, GetLastPartTop());
        first.Area.AnchorLow = first.Area.AnchorHigh = Vector2.One; // takes this part out of the column
        Assert.Equal(8, GetLastPartTop());
        last.SetParent(second.Parent ?? column.Child(2), keepPlace: false);
        Assert.Equal(5 + 3 + 7, GetLastPartTop());
    }

    [Fact]
    public void Stretched_part_can_shrink_again()
    {
        using var game = GameHost.Start();
        Node wide = Part(300, 10), bar = Part(50, 10), grown = Part(20, 10).Grow();
        var row = Kit.Row(grown, Part(30, 10)).Gap(0);
        var column = AddToScreen(Kit.Column(wide, bar, row));
        game.Advance(0.02);
        Assert.Equal((300, 270), (bar.Area.Size.X, grown.Area.Size.X));
        wide.Area.Size = new(100, 10);
        game.Advance(0.02, frame: 0.02);
        Assert.Equal((100, 100, 70), (column.Area.Size.X, bar.Area.Size.X, grown.Area.Size.X));
    }

    /// <summary>Covers a column inside the stretched part of a row, with text that wraps at the remaining width.</summary>
    [Fact]
    public void Nested_parts_are_laid_out_in_one_frame()
    {
        using var game = GameHost.Start();
        var text = Frames.Text("Wrapped text takes as many lines as it needs in the width that it is given", side: -1).Wrapped();
        Node below = Part(10, 10), inner = Kit.Column(Kit.Text(text), below).Gap(0);
        inner.Area.AnchorLow = new(0, 1);
        inner.Area.AnchorHigh = Vector2.One;
        inner.Area.Pivot = new(0.5f, 1);
        var frame = new Node("Frame").Grow();
        frame.Add(inner);
        var row = AddToScreen(Kit.Row(Part(100, 10), frame).Gap(0).Size(300, 400));
        game.Advance(0.02, frame: 0.02);
        Assert.InRange(text.Layout.LineWidths.Length, 4, 8);
        Assert.Equal((200, MathF.Ceiling(text.TextSize.Y) + 10), (inner.Area.Size.X, inner.Area.Size.Y));
        Assert.Equal(BoxOf(inner).Top + MathF.Ceiling(text.TextSize.Y), BoxOf(below).Top);
        row.Width(600);
        game.Advance(0.02, frame: 0.02);
        Assert.Equal((500, MathF.Ceiling(text.TextSize.Y) + 10), (inner.Area.Size.X, inner.Area.Size.Y));
        Assert.InRange(text.Layout.LineWidths.Length, 1, 2);
    }

    [Fact]
    public void Hidden_page_is_laid_out_correctly_when_it_is_shown()
    {
        using var game = GameHost.Start();
        Node part = Part(10, 10), page = new("Page", on: false) { Kit.Column(Part(50, 10), part) };
        page.Area.Stretch();
        AddToScreen(page);
        game.Advance(0.1);
        page.Child(0).Child(0).Area.Size = new(50, 100);
        game.Advance(0.1);
        page.IsOn = true;
        game.Advance(0.02, frame: 0.02);
        Assert.Equal(450 + 60 - 10, BoxOf(part).Top);
        page.IsOn = false;
        page.Child(0).Child(0).Area.Size = new(50, 20);
        game.Advance(0.1);
        page.IsOn = true;
        game.Advance(0.02, frame: 0.02);
        Assert.Equal(450 + 20 - 10, BoxOf(part).Top);
    }

    [Fact]
    public void Shifted_panel_keeps_its_place_in_the_layout()
    {
        using var game = GameHost.Start();
        var panel = AddToScreen(Part(100, 100).Pin(1, 0.5f, 30));
        game.Advance(0.02);
        var place = BoxOf(panel);
        panel.Area.Shift = new(200, 0);
        Assert.Equal(place.Left + 200, BoxOf(panel).Left);
        panel.Area.Size = new(120, 100);
        game.Advance(0.02);
        Assert.Equal(place.Left + 180, BoxOf(panel).Left);
        panel.Area.Shift = default;
        Assert.Equal(place.Left - 20, BoxOf(panel).Left);
    }
}
