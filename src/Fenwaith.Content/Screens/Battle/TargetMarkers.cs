namespace Fenwaith.Content;

/// <summary>The markers around enemies that the player's gun can reach.</summary>
internal static class TargetMarkers
{
    public static AimMarkers Create()
    {
        var targetRing = CreateAimAssistRing();
        return new()
        {
            RocketLock = new Node("LockOn", size: new(62, 62), isOn: false) // on the vehicle that rockets will follow
            {
                new Icon { Shape = IconSet.LockOn, Color = GameConfig.enemyColor },
            },
            TargetRing = targetRing,
            LeadMarker = CreateLeadMarker(),
            OtherEnemies = new EnemyBrackets(new Template(BuildEnemyBrackets), parent: targetRing.Node),
        };
    }

    /// <summary>Marks the enemy that aim assist tracks with three rotating arcs, and a ring if it is locked on.</summary>
    private static EnemyMarker CreateAimAssistRing()
    {
        Arc[] shadowArcs = [.. CreateThreeArcs(width: 4, Crosshairs.ShadowColor)];
        Arc[] arcs = [.. CreateThreeArcs(width: 2, Theme.TextColor)];
        var lockRing = new Arc { Width = 2 };
        var fade = new Fade();
        var rotatingNode = new Node("Ring") { fade };
        foreach (var arc in shadowArcs.Concat(arcs)) rotatingNode.Add(arc);
        rotatingNode.Add(new Node("Lock") { lockRing }.Fill(6));
        var marker = new EnemyMarker
        {
            ColoredParts = arcs,
            LockImage = lockRing,
            Marker = rotatingNode,
            Fade = fade,
            DefaultColor = Theme.DangerColor.Fade(0.85f),
            LockColor = Theme.DangerColor,
            RotateSpeed = 25,
        };
        return marker.PlaceOn(new Node("HelpRing") { rotatingNode });

        static IEnumerable<Arc> CreateThreeArcs(float width, Color color)
        {
            const float gap = 0.05f; // at each end, as a fraction of the circle
            return Enumerable.Range(0, 3)
                .Select(i => new Arc { Width = width, StartFraction = i / 3f + gap, EndFraction = (i + 1) / 3f - gap, Color = color });
        }
    }

    /// <summary>Two brackets around an enemy that the player's gun can reach, but that aim assist doesn't track.</summary>
    private static Node BuildEnemyBrackets()
    {
        var leftIcon = new Icon { Shape = IconSet.MarkerLeft };
        var rightIcon = new Icon { Shape = IconSet.MarkerRight };
        var fade = new Fade();
        var bracketNode = new Node("Around")
        {
            fade,
            new Node("Left", size: new(32)) { leftIcon }.Pin(PinPoint.Left, insetX: -23),
            new Node("Right", size: new(32)) { rightIcon }.Pin(PinPoint.Right, insetX: -23),
        };
        var marker = new EnemyMarker
        {
            ColoredParts = [leftIcon, rightIcon],
            Marker = bracketNode,
            Fade = fade,
            DefaultColor = Theme.TextColor.Fade(0.85f),
            SizePercent = 80,
        };
        return new("OtherMark") { bracketNode, marker };
    }

    /// <summary>A small ring at the point where a shell will meet the moving enemy.</summary>
    private static LeadMarker CreateLeadMarker()
    {
        var icon = new Icon { Shape = IconSet.LeadIndicator };
        var marker = new LeadMarker { Marker = icon, DefaultColor = Theme.TextColor, AimedColor = Theme.DangerColor };
        return marker.PlaceOn(new Node("Lead") { new Node("Ring") { icon } });
    }
}
