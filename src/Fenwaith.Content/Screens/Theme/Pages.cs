namespace Fenwaith.Content;

/// <summary>
/// Creates the pages that cover the hangar. A page is hidden until its controller sets the animation parameter "State" to 1.
/// </summary>
internal static class Pages
{
    /// <summary>Horizontal offset from the centre of the screen to the centre of the area beside a side panel.</summary>
    public const float BesidePanelX = -(Dialogs.SidePanelWidth + Theme.ScreenMargin) / 2;

    /// <summary>A page whose panels slide in from the edges of the screen. The hangar stays visible.</summary>
    /// <param name="slides">The animators of the panels that slide in.</param>
    /// <param name="thing">The area in which the player can tap the vehicle or vehicle part in the hangar. It is active only
    /// while the page is open.</param>
    public static Node Sliding(
        string name, out Animator slide, ReadOnlySpan<Animator> slides, Node? thing,
        params ReadOnlySpan<Node> parts)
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

    /// <param name="blocks">Whether the overlay blocks clicks on anything behind it.</param>
    public static Node Overlay(float dimness, bool blocks = false)
    {
        var plate = new RoundBox { Radius = 0, Color = ((Color)0x0A101C).Fade(dimness), Blocks = blocks };
        var veil = Frames.Stretched("Veil", plate);
        veil.Area.Stretch(margin: -60);
        return veil;
    }

    /// <summary>
    /// The free area left of the side panel, where the player can tap and drag the vehicle or vehicle part that the page is about.
    /// </summary>
    public static Node SubjectArea(Action<int> turn, Action? tap = null)
    {
        var button = new Button();
        var area = new Node("Thing") { button, new SwipeArea { Area = button, Swipe = turn, Tap = tap } }.Fill();
        area.Area.OffsetLow = new(120, 120);
        area.Area.OffsetHigh = new(-Dialogs.SidePanelWidth - Theme.ScreenMargin, -110);
        return area;
    }
}
