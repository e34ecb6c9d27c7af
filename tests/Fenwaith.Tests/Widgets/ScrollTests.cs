/*
 * Checks scroll areas with ordinary rows and with a RowList that reuses its rows. AddScrollArea
 * centres a list 300 pixels high on the screen, and GetTop measures how far below the list's upper
 * edge a node begins. Tests scroll by position, wheel or dragging, advance the game, and compare
 * those distances with row heights. A vertical scroll position of 1 is the top of the content and
 * 0 is the bottom.
 */
using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class ScrollTests
{
    private static readonly Vector2 _screenCentre = new(800, 450);

    /// <summary>Adds a scroll area of 400 x 300 pixels in the centre of the screen.</summary>
    private static ScrollArea AddScrollArea(Node content)
    {
        var scrollArea = new ScrollArea { Content = content };
        var rowList = new Node("List", size: new(400, 300)) { scrollArea, new Clip(), content };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), rowList });
        return scrollArea;
    }

    private static Node CreateRows(int count, Action<int>? onClick = null)
    {
        return Layout.Column([.. Enumerable.Range(0, count).Select(CreateRow)]).Gap(0);

        Node CreateRow(int i) => new Node($"Row{i}").Height(50).With(new Button { Clicked = () => onClick?.Invoke(i) });
    }

    /// <summary>
    /// The list is 300 high around Y = 450, so its upper edge is at 600. Negative results lie above
    /// the visible area.
    /// </summary>
    private static float GetTop(Node node) => 600 - node.Area.TopLeft.Y;

    [Fact]
    public void Scroll_position_can_be_set_early_and_is_kept_when_rows_are_added()
    {
        using var game = GameHost.Start();
        var rows = CreateRows(20);
        var scrollArea = AddScrollArea(rows);
        // Set before the first frame, when no row has been laid out yet, so the area has to
        // remember it until the content's height is known.
        scrollArea.ScrollPosition = new(0, 0);
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal((250, 0), (GetTop(rows.Child(19)), scrollArea.ScrollPosition.Y));
        rows.Add(new Node("New").Height(50));
        game.Advance(0.1);
        // The new row is added below the visible area, and the rows in view stay where they are.
        Assert.Equal(250, GetTop(rows.Child(19)));
        scrollArea.ScrollPosition = new(0, 1);
        game.Advance(0.02);
        Assert.Equal((0, 1), (GetTop(rows.Child(0)), scrollArea.ScrollPosition.Y));
        scrollArea.ScrollIntoView(rows.Child(10));
        game.Advance(1);
        // Scrolls only as far as needed: the row's lower edge meets the list's lower edge at 300,
        // so its top is at 250.
        Assert.Equal(250, GetTop(rows.Child(10)));

        scrollArea.GrowsAtStart = true;
        var firstRow = new Node("First").Height(50);
        rows.Add(firstRow);
        firstRow.MoveToBack();
        game.Advance(0.02);
        // The content grew by 50 above the visible rows, and the scroll offset has to grow by the
        // same 50 to keep them still.
        Assert.Equal(250, GetTop(rows.Find("Row10")!));
        while (rows.ChildCount > 3) rows.Child(3).Destroy();
        game.Advance(0.02);
        // Three rows are only 150 high, less than the list, so the content goes back to the top.
        Assert.Equal(0, GetTop(firstRow));
    }

    [Fact]
    public void Wheel_and_dragging_scroll_the_list_and_only_a_still_pointer_clicks()
    {
        using var game = GameHost.Start();
        List<int> clickedRows = [];
        var rows = CreateRows(40, clickedRows.Add);
        AddScrollArea(rows);
        game.Advance(0.02);
        game.MovePointer(_screenCentre);
        game.Scroll(-2);
        game.Advance(1);
        // Two wheel steps move the content by 180 pixels, 90 for each step.
        Assert.Equal(-180, GetTop(rows));
        game.PressPointer();
        game.Advance(0.02);
        game.MovePointer(_screenCentre + new Vector2(0, 5)); // a movement this small still counts as a click
        game.ReleasePointer();
        game.Advance(0.02);
        // The pointer is 145 pixels below the list's top and the content is scrolled by 180. 325 /
        // 50 gives row 6.
        Assert.Equal((-180, 6), (GetTop(rows), Assert.Single(clickedRows)));

        game.MovePointer(_screenCentre);
        game.PressPointer();
        game.Advance(0.02);
        for (var i = 1; i <= 10; i++)
        {
            game.MovePointer(_screenCentre + new Vector2(0, 10 * i));
            game.Advance(0.02, frameSeconds: 0.02);
        }
        // The whole 100 pixels of the drag count, including the first few that could still have
        // been a click.
        Assert.Equal(-280, GetTop(rows));
        game.Advance(0.3); // the pointer rests before the release, so the list doesn't keep moving
        game.ReleasePointer();
        game.Advance(0.5);
        Assert.Equal((-280, 1), (GetTop(rows), clickedRows.Count));
        // The list spans X from 600 to 1000, so the wheel is turned outside it here.
        game.MovePointer(new(200, 450));
        game.Scroll(-5);
        game.Advance(0.5);
        Assert.Equal(-280, GetTop(rows));
    }

    [Fact]
    public void Long_list_creates_only_its_visible_rows()
    {
        using var game = GameHost.Start();
        var (createdRowCount, filledRowCount) = (0, 0);
        var rowList = new RowList
        {
            RowHeight = 45, Gap = 5,
            CreateRow = () => { createdRowCount++; return new Node("Row") { new Label() }; },
            FillRow = (row, index) => { filledRowCount++; row.Name = $"Row{index}"; },
        };
        var content = new Node("Rows") { rowList };
        rowList.Show(10_000);
        var scrollArea = AddScrollArea(content);
        scrollArea.ScrollPosition = new(0, 0);
        game.Advance(0.02, frameSeconds: 0.02);
        // The last row has no gap below it: 300 - 45 = 255. Six steps of 50 fill the height, and
        // one more row covers those cut off at the edges.
        Assert.Equal((255, 7), (GetTop(Scenes.Find("Row9999")!), createdRowCount));

        scrollArea.ScrollPosition = new(0, 1);
        game.Advance(0.02);
        filledRowCount = 0;
        game.MovePointer(_screenCentre);
        game.Scroll(-1);
        game.Advance(1);
        // One wheel step is 90 pixels: Row1 is at 50 - 90 = -40 and Row6 at 300 - 90 = 210.
        // Subtracting the gap of 5 gives the lower edge of Row5.
        Assert.Equal((-40, 205), (GetTop(Scenes.Find("Row1")!), GetTop(Scenes.Find("Row6")!) - 5));
        Assert.InRange(createdRowCount, 7, 8);
        // Rows already in view must not be filled again in every frame of the scroll, which would
        // give a far higher count.
        Assert.InRange(filledRowCount, 1, 10);

        rowList.Show(2);
        game.Advance(0.02);
        Assert.Equal((0, 50), (GetTop(Scenes.Find("Row0")!), GetTop(Scenes.Find("Row1")!)));
        // Rows left over from the longer list must not be found under their old names.
        Assert.Null(Scenes.Find("Row2"));
    }
}
