namespace Fenwaith.Content;

/// <summary>The marker on the screen that shows where a flag or base is.</summary>
internal static class ObjectiveMarkerView
{
    private const float TopDistance = 232;

    /// <summary>Distances that markers at the edge of the screen keep, because buttons and panels are there.</summary>
    private static EdgeDistances EdgeDistances => SystemUtils.IsMobilePlatform
        ? new(Sides: 210, Bottom: 250, TopDistance)
        : new(Sides: 122, Bottom: 206, TopDistance);

    /// <param name="otherMarker">The marker of the other team's flag or base, of which this one keeps clear.</param>
    public static ObjectiveMarker Create(Color color, VectorIcon icon, ObjectiveMarker? otherMarker)
    {
        var progressRing = new Arc { Width = 5, Color = Theme.PrimaryColor };
        var marker = new ObjectiveMarker(EdgeDistances, otherMarker)
        {
            Node = new("Mark", size: new(46, 46))
            {
                new RoundedPanel { Radius = 23, Color = BattleScreen.LabelBackground.Fade(0.72f) }.WithBorder(color, width: 2),
            },
            Arrow = BuildArrow(color),
            DistanceLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, hasOutline: true),
            Ring = new(progressRing),
            StatusIcon = new Node("Sign") { new Icon { Shape = icon, Color = color } }.Fill(11),
            CountdownLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize),
        };
        marker.Node.WithChildren(
            marker.StatusIcon,
            new Node("Countdown") { marker.CountdownLabel }.Fill(),
            new Node("Ring") { progressRing }.Fill(-4),
            marker.Arrow,
            new Node("Metres", position: new(0, -37, 0), size: new(90, 22)) { marker.DistanceLabel });
        return marker;
    }

    private static Node BuildArrow(Color color)
    {
        var tip = new Node("Tip", size: new(20, 14)) { new Icon { Shape = _arrowhead, Color = color } }.Pin(PinPoint.Top);
        return new("Arrow", size: new(74, 74)) { tip };
    }

    /// <summary>An arrowhead that points away from the centre of the marker.</summary>
    private static readonly VectorIcon _arrowhead = new(new IconPart([new(12, 2), new(22, 22), new(2, 22)], Width: 0));
}
