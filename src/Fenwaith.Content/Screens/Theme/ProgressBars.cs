namespace Fenwaith.Content;

/// <summary>Creates progress bars and loading indicators.</summary>
public static class ProgressBars
{
    /// <summary>A progress bar that a component fills.</summary>
    /// <param name="nextValueBar">A second bar behind the first one. It shows the next value, for example after an upgrade.</param>
    public static Node BuildProgressBar(RoundedPanel valueBar, Color color, float height = 9, RoundedPanel? nextValueBar = null)
    {
        var radius = height / 2;
        var node = new Node("Bar", size: new(100, height)) { Frames.CreateSunkenBackground(radius) }.Height(height);
        if (nextValueBar != null)
        {
            nextValueBar.Radius = radius;
            nextValueBar.Color = Theme.SuccessColor;
            node.Add(Layout.CreateStretchedNode("Other", nextValueBar));
        }
        valueBar.Radius = radius;
        valueBar.Color = color;
        return node.WithChildren(Layout.CreateStretchedNode("Value", valueBar));
    }

    /// <summary>A thin bar that shows the progress towards a level.</summary>
    public static Node BuildSmallBar(RoundedPanel valueBar) =>
        new Node("Bar") { Frames.CreateSunkenBackground(radius: 3.5f), Layout.CreateStretchedNode("Value", valueBar) }.Height(7);

    public static Node BuildLoadingIndicator() =>
        Layout.Row([.. Enumerable.Range(0, 3).Select(BuildLoadingDot)]).Gap(14).Align(Alignment.Centre).Height(65).Named("Waiting");

    private static Node BuildLoadingDot(int index)
    {
        var background = new RoundedPanel { Radius = 7.5f, Color = Theme.PrimaryColor };
        return new Node("Dot") { background, new PulsingDot { Background = background, Index = index } }.Size(15, 15);
    }
}

/// <summary>Makes a dot light up once a second. In a row of dots, each does so a little later.</summary>
internal sealed class PulsingDot : Component
{
    public required RoundedPanel Background { get; init; }
    public int Index { get; init; }

    public override void OnFrame()
    {
        var phase = (float)(Clock.RealTime % 1) - Index * 0.18f;
        Background.Color = Theme.PrimaryColor.Fade(0.25f + 0.75f * MathF.Max(0, MathF.Sin(phase * MathF.Tau)));
    }
}
