/*
 * Checks the sizes and positions that rows and columns give to their parts. A test starts a game
 * host, puts parts on a screen, changes something and advances the game before it reads a layout
 * result. GetBounds turns areas into distances from the top left of the screen, so expected values
 * can be added up from paddings, sizes and gaps. Where frameSeconds equals the advanced time there
 * is room for only one frame, so a layout that needs a second frame to settle fails.
 */
using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class LayoutTests
{
    private static Node CreatePart(float width, float height) => new("Part", size: new(width, height));

    private static Node AddToScreen(Node part)
    {
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), part });
        return part;
    }

    private static (float Left, float Top, float Width, float Height) GetBounds(Node node)
    {
        // Y grows upwards, so the distance from the top is the screen height minus the corner's Y.
        // A corner at the full height gives 0.
        var corner = node.Area.TopLeft;
        return (corner.X, Screen.Height - corner.Y, node.Area.Size.X, node.Area.Size.Y);
    }

    /// <summary>
    /// If one part of a column is resized, hidden, shown, added, removed or reordered, the others are moved in the same frame.
    /// </summary>
    [Fact]
    public void Change_of_one_part_moves_the_others_in_the_same_frame()
    {
        using var game = GameHost.Start();
        Node firstPart = CreatePart(100, 40), secondPart = CreatePart(60, 20), lastPart = CreatePart(10, 30);
        var label = new Label { Text = "short" };
        var column = AddToScreen(
            Layout.Column(firstPart, Layout.Text(label), Layout.Column(secondPart).Gap(7), lastPart)
                .Gap(10).Pad(5).CrossAlign(Alignment.Start).Pin(PinPoint.TopLeft));
        // Every call advances the game by one frame, so changes made before it are laid out when
        // the position is read. Inside a tuple it has to be evaluated before other bounds that
        // depend on the same change.
        float GetLastPartTop()
        {
            game.Advance(0.02, frameSeconds: 0.02);
            return GetBounds(lastPart).Top;
        }

        // The layout gives text a whole number of pixels, so the expected height is rounded up
        // too.
        var lineHeight = MathF.Ceiling(label.TextSize.Y);
        Assert.Equal(5 + 40 + 10 + lineHeight + 10 + 20 + 10, GetLastPartTop());
        // The width is the widest part plus padding on both sides: 5 + 100 + 5 = 110.
        Assert.Equal((0, 0, 110, GetLastPartTop() + 30 + 5), GetBounds(column));
        firstPart.Area.Size = new(100, 50);
        Assert.Equal(105 + lineHeight, GetLastPartTop());
        label.Text = "two\nlines";
        Assert.Equal(105 + MathF.Ceiling(label.TextSize.Y), GetLastPartTop());
        // A hidden part gives up its height and one gap: 5 + 50 + 10 + 20 + 10 = 95.
        label.Node.IsOn = false;
        Assert.Equal(95, GetLastPartTop());
        // The inner column grows from 20 to 20 + 7 + 3 = 30, which moves the last part from 95 to
        // 105. The new part is also the widest: 200 + 2 * 5 = 210.
        secondPart.Parent!.Add(CreatePart(200, 3));
        Assert.Equal((105, 210), (GetLastPartTop(), column.Area.Size.X));
        // The inner column keeps only the part of height 3 and loses its gap: 5 + 50 + 10 + 3 + 10
        // = 78.
        secondPart.Destroy();
        Assert.Equal(78, GetLastPartTop());
        lastPart.MoveToBack();
        Assert.Equal(5, GetLastPartTop());
        lastPart.MoveToFront();
        column.Gap(0);
        Assert.Equal(58, GetLastPartTop());
        firstPart.Area.AnchorLow = firstPart.Area.AnchorHigh = Vector2.One; // takes this part out of the column
        Assert.Equal(8, GetLastPartTop());
        // The destroyed part may no longer have a parent; the inner column is then found as the
        // third child. The last part lands below the part of height 3, after the inner gap of 7.
        lastPart.SetParent(secondPart.Parent ?? column.Child(2), keepWorldTransform: false);
        Assert.Equal(5 + 3 + 7, GetLastPartTop());
    }

    [Fact]
    public void Stretched_part_can_shrink_again()
    {
        using var game = GameHost.Start();
        Node widePart = CreatePart(300, 10), barPart = CreatePart(50, 10), growingPart = CreatePart(20, 10).Grow();
        var row = Layout.Row(growingPart, CreatePart(30, 10)).Gap(0);
        var column = AddToScreen(Layout.Column(widePart, barPart, row));
        game.Advance(0.02);
        // The widest part sets the column's width to 300. The bar is stretched to it, and the
        // growing part takes what the fixed 30 leaves in the row.
        Assert.Equal((300, 270), (barPart.Area.Size.X, growingPart.Area.Size.X));
        widePart.Area.Size = new(100, 10);
        game.Advance(0.02, frameSeconds: 0.02);
        // Stretched widths must not count as wanted widths, or the bar and the row would hold the
        // column at 300.
        Assert.Equal((100, 100, 70), (column.Area.Size.X, barPart.Area.Size.X, growingPart.Area.Size.X));
    }

    /// <summary>Tests a column inside the stretched part of a row, with text that wraps at the remaining width.</summary>
    [Fact]
    public void Nested_parts_are_laid_out_in_one_frame()
    {
        using var game = GameHost.Start();
        var text = Labels.CreateLabel(
            "Wrapped text takes as many lines as it needs in the width that it is given", alignment: Alignment.Start)
            .WithWrapping();
        Node lowerPart = CreatePart(10, 10), innerColumn = Layout.Column(Layout.Text(text), lowerPart).Gap(0);
        // These anchors and the pivot span the frame's width and hang the column from its top
        // edge, so its height can follow the content.
        innerColumn.Area.AnchorLow = new(0, 1);
        innerColumn.Area.AnchorHigh = Vector2.One;
        innerColumn.Area.Pivot = new(0.5f, 1);
        var frame = new Node("Frame").Grow();
        frame.Add(innerColumn);
        var row = AddToScreen(Layout.Row(CreatePart(100, 10), frame).Gap(0).Size(300, 400));
        game.Advance(0.02, frameSeconds: 0.02);
        // The width is passed down before the height comes back up: the row leaves 300 - 100 = 200
        // for the frame, the text wraps at 200, and only then is its height known.
        Assert.InRange(text.Layout.LineWidths.Length, 4, 8);
        Assert.Equal((200, MathF.Ceiling(text.TextSize.Y) + 10), (innerColumn.Area.Size.X, innerColumn.Area.Size.Y));
        Assert.Equal(GetBounds(innerColumn).Top + MathF.Ceiling(text.TextSize.Y), GetBounds(lowerPart).Top);
        row.Width(600);
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal((500, MathF.Ceiling(text.TextSize.Y) + 10), (innerColumn.Area.Size.X, innerColumn.Area.Size.Y));
        Assert.InRange(text.Layout.LineWidths.Length, 1, 2);
    }

    [Fact]
    public void Hidden_page_is_laid_out_correctly_when_it_is_shown()
    {
        using var game = GameHost.Start();
        Node part = CreatePart(10, 10), page = new("Page", isOn: false) { Layout.Column(CreatePart(50, 10), part) };
        page.Area.Stretch();
        AddToScreen(page);
        game.Advance(0.1);
        // Resized while the page is off, so the new size has to be picked up in the first frame
        // after it is shown.
        page.Child(0).Child(0).Area.Size = new(50, 100);
        game.Advance(0.1);
        page.IsOn = true;
        game.Advance(0.02, frameSeconds: 0.02);
        // The column is centred at 450 and is 100 + 10 + 10 = 120 high with its default gap of 10.
        // Its lower edge is at 450 + 60, and the part begins 10 above that.
        Assert.Equal(450 + 60 - 10, GetBounds(part).Top);
        page.IsOn = false;
        page.Child(0).Child(0).Area.Size = new(50, 20);
        game.Advance(0.1);
        page.IsOn = true;
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal(450 + 20 - 10, GetBounds(part).Top);
    }

    [Fact]
    public void Shifted_panel_keeps_its_place_in_the_layout()
    {
        using var game = GameHost.Start();
        var panel = AddToScreen(CreatePart(100, 100).Pin(PinPoint.Right, insetX: 30));
        game.Advance(0.02);
        var initialBounds = GetBounds(panel);
        // The offset shows up in the bounds at once, without a frame in between.
        panel.Area.VisualOffset = new(200, 0);
        Assert.Equal(initialBounds.Left + 200, GetBounds(panel).Left);
        panel.Area.Size = new(120, 100);
        game.Advance(0.02);
        // The right edge is pinned, so 20 more pixels of width move the left edge 20 to the left:
        // 200 - 20 = 180.
        Assert.Equal(initialBounds.Left + 180, GetBounds(panel).Left);
        panel.Area.VisualOffset = default;
        Assert.Equal(initialBounds.Left - 20, GetBounds(panel).Left);
    }
}
