namespace Fenwaith.Content;

/// <summary>Pages over the hangar. They are off-screen or hidden until their controller sets the value "State".</summary>
internal static class Pages
{
    /// <summary>Offset from the middle of the screen to the middle of the area left of a side panel.</summary>
    public const float BesidePanelX = -(Dialogs.SidePanelWidth + Theme.ScreenMargin) / 2;

    /// <summary>A page whose parts slide in from the edges. The hangar stays visible.</summary>
    /// <param name="slides">The motions of the parts that slide.</param>
    /// <param name="thing">The area in which players tap the vehicle or part in the hangar. It is active while the page is open.</param>
    public static Node Sliding(
        string name, out Animator slide, ReadOnlySpan<Animator> slides, Node? thing, params ReadOnlySpan<Node> parts)
    {
        var all = slides.ToArray();
        slide = new() { { "State", 1, Move(1) }, { "State", 0, Move(0) } };
        var page = new Node(name).Fill().With(slide);
        if (thing != null)
        {
            thing.IsOn = false;
            page.Add(thing);
        }
        return page.And(parts);

        Animation Move(int state) => new(0, (_, _) =>
        {
            foreach (var part in all) part.Set("State", state);
            thing?.IsOn = state == 1;
        });
    }

    /// <summary>A page of tiles over the darkened hangar. It fades in and out as a whole.</summary>
    public static Node Fading(string name, out Animator slide, float dimness, params ReadOnlySpan<Node> parts)
    {
        var fade = new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f };
        var page = new Node("Page", on: false) { fade, Overlay(dimness, blocks: true) }.Fill().And(parts);
        slide = new()
        {
            { "State", 1, new(0, (_, _) => Fade.Show(page)) },
            { "State", 0, new(0, (_, _) => Fade.Hide(page)) },
        };
        return new Node(name).Fill().With(slide).And(page);
    }

    /// <param name="blocks">Whether the veil blocks clicks on anything behind it.</param>
    public static Node Overlay(float dimness, bool blocks = false)
    {
        var plate = new RoundBox { Radius = 0, Color = ((Color)0x0A101C).Fade(dimness), Blocks = blocks };
        var veil = Frames.Stretched("Veil", plate);
        veil.Area.Stretch(margin: -60);
        return veil;
    }

    /// <summary>The free area left of the side panel, where players tap and drag the vehicle or part that the page is about.</summary>
    public static Node SubjectArea(Action<int> turn, Action? tap = null)
    {
        var button = new Button();
        var area = new Node("Thing") { button, new SwipeArea { Area = button, Swipe = turn, Tap = tap } }.Fill();
        area.Area.OffsetLow = new(120, 120);
        area.Area.OffsetHigh = new(-Dialogs.SidePanelWidth - Theme.ScreenMargin, -110);
        return area;
    }
}
