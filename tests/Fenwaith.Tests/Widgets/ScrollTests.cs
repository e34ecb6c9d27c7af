using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class ScrollTests
{
    private static readonly Vector2 _middle = new(800, 450);

    /// <summary>Adds a scroll area of 400 x 300 pixels in the centre of the screen.</summary>
    private static ScrollArea AddScrollArea(Node content)
    {
        var area = new ScrollArea { Content = content };
        var list = new Node("List", size: new(400, 300)) { area, new Clip(), content };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), list });
        return area;
    }

    private static Node Rows(int count, Action<int>? clicked = null)
    {
        return Kit.Column([.. Enumerable.Range(0, count).Select(Row)]).Gap(0);

        Node Row(int i) => new Node($"Row{i}").Height(50).With(new Button { Clicked = () => clicked?.Invoke(i) });
    }

    private static float GetTop(Node node) => 600 - node.Area.Corner(1).Y;

    [Fact]
    public void Scroll_position_can_be_set_early_and_is_kept_when_rows_are_added()
    {
        using var game = GameHost.Start();
        var rows = Rows(20);
        var area = AddScrollArea(rows);
        area.ScrollPosition = new(0, 0);
        game.Advance(0.02, frame: 0.02);
        Assert.Equal((250, 0), (GetTop(rows.Child(19)), area.ScrollPosition.Y));
        rows.Add(new Node("New").Height(50));
        game.Advance(0.1);
        Assert.Equal(250, GetTop(rows.Child(19)));
        area.ScrollPosition = new(0, 1);
        game.Advance(0.02);
        Assert.Equal((0, 1), (GetTop(rows.Child(0)), area.ScrollPosition.Y));
        area.ScrollIntoView(rows.Child(10));
        game.Advance(1);
        Assert.Equal(250, GetTop(rows.Child(10)));

        area.GrowsAtStart = true;
        var first = new Node("First").Height(50);
        rows.Add(first);
        first.SetSiblingIndex(0);
        game.Advance(0.02);
        Assert.Equal(250, GetTop(rows.Find("Row10")!));
        while (rows.ChildCount > 3) rows.Child(3).Destroy();
        game.Advance(0.02);
        Assert.Equal(0, GetTop(first));
    }

    [Fact]
    public void Wheel_and_dragging_scroll_the_list_and_only_a_still_pointer_clicks()
    {
        using var game = GameHost.Start();
        List<int> clicked = [];
        var rows = Rows(40, clicked.Add);
        AddScrollArea(rows);
        game.Advance(0.02);
        game.MovePointer(_middle);
        game.Scroll(-2);
        game.Advance(1);
        Assert.Equal(-180, GetTop(rows));
        game.PressPointer();
        game.Advance(0.02);
        game.MovePointer(_middle + new Vector2(0, 5)); // a movement this small still counts as a click
        game.ReleasePointer();
        game.Advance(0.02);
        Assert.Equal((-180, 6), (GetTop(rows), Assert.Single(clicked)));

        game.MovePointer(_middle);
        game.PressPointer();
        game.Advance(0.02);
        for (var i = 1; i <= 10; i++)
        {
            game.MovePointer(_middle + new Vector2(0, 10 * i));
            game.Advance(0.02, frame: 0.02);
        }
        Assert.Equal(-280, GetTop(rows));
        game.Advance(0.3); // the pointer rests before the release, so the list doesn't keep moving
        game.ReleasePointer();
        game.Advance(0.5);
        Assert.Equal((-280, 1), (GetTop(rows), clicked.Count));
        game.MovePointer(new(200, 450));
        game.Scroll(-5);
        game.Advance(0.5);
        Assert.Equal(-280, GetTop(rows));
    }

    [Fact]
    public void Long_list_creates_only_its_visible_rows()
    {
        using var game = GameHost.Start();
        var (made, filled) = (0, 0);
        var list = new RowList
        {
            RowHeight = 45, Gap = 5,
            CreateRow = () => { made++; return new Node("Row") { new Label() }; },
            FillRow = (row, index) => { filled++; row.Name = $"Row{index}"; },
        };
        var content = new Node("Rows") { list };
        list.Show(10_000);
        var area = AddScrollArea(content);
        area.ScrollPosition = new(0, 0);
        game.Advance(0.02, frame: 0.02);
        Assert.Equal((255, 7), (GetTop(Scenes.Find("Row9999")!), made));

        area.ScrollPosition = new(0, 1);
        game.Advance(0.02);
        filled = 0;
        game.MovePointer(_middle);
        game.Scroll(-1);
        game.Advance(1);
        Assert.Equal((-40, 205), (GetTop(Scenes.Find("Row1")!), GetTop(Scenes.Find("Row6")!) - 5));
        Assert.InRange(made, 7, 8);
        Assert.InRange(filled, 1, 10);

        list.Show(2);
        game.Advance(0.02);
        Assert.Equal((0, 50), (GetTop(Scenes.Find("Row0")!), GetTop(Scenes.Find("Row1")!)));
        Assert.Null(Scenes.Find("Row2"));
    }
}
