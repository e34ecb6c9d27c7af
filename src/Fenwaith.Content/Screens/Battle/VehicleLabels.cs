namespace Fenwaith.Content;

/// <summary>What floats above vehicles: triangles with names, damage numbers, and a health bar.</summary>
public static class VehicleLabels
{
    private static readonly VectorIcon _triangleIcon = new(
        new IconPart([new(2, 3), new(22, 3), new(12, 22)], Width: 0, Brightness: -0.85f),
        new IconPart([new(5, 5), new(19, 5), new(12, 18.5f)], Width: 0));

    public static Node BuildHealthBar()
    {
        const float width = 150, height = 8;
        var size = new Vector2(width, height);
        var bar = CreateHitPointBar("Bar", radius: height / 2);
        bar.Node.Area.Size = size;
        // has the same size at all distances
        var healthBar = new HealthBar { Bar = bar, MinSize = size, MaxSize = size, LabelHeight = 63 };
        return new Node("HealthBar") { healthBar, bar.Node }.Fill();
    }

    internal static HitPointBar CreateHitPointBar(string name, float radius)
    {
        var bar = new HitPointBar
        {
            Left = new() { Radius = radius },
            LostHitPoints = new() { Radius = radius, Color = Theme.TextColor },
        };
        return bar.PlaceOn(new Node(name)
        {
            Frames.CreateSunkenBackground(radius),
            Layout.CreateStretchedNode("Lost", bar.LostHitPoints),
            Layout.CreateStretchedNode("Left", bar.Left),
        });
    }

    public static OverheadLabels CreateManager() => new()
    {
        Templates = new()
        {
            EnemyLabel = new(BuildVehicleLabel),
            FriendLabel = new(BuildVehicleLabel),
            DamageByPlayer = new(BuildPlayersDamage),
            OtherDamage = new(BuildOthersDamage),
        },
    };

    private static Node BuildVehicleLabel()
    {
        var triangle = new Icon { Shape = _triangleIcon };
        var text = Labels.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold);
        var textPlate = new Node("Plate", size: new(135, 28), isOn: false)
        {
            new RoundedPanel { Radius = 10, Color = BattleScreen.LabelBackground.Fade(0.8f) },
            new Node("Text", size: new(200, 24)) { text },
        };
        return new("Label", size: new(22, 22))
        {
            triangle,
            textPlate,
            new OverheadLabel { Triangle = triangle, NamePlate = textPlate, Text = text },
        };
    }

    /// <summary>The damage that the player has dealt. It is larger than that of others.</summary>
    private static Node BuildPlayersDamage()
    {
        const int nearFontSize = 30;
        var label = Labels.CreateNumberLabel("", nearFontSize, Theme.DangerColor, weight: FontWeight.Bold, hasOutline: true);
        var damageNumber = new DamageNumber
        {
            Text = label,
            NearFontSize = nearFontSize,
            FarFontSize = 22,
            InitialScale = 1.35f,
            RiseSpeed = 40,
            IsImportant = true,
        };
        return new("OwnHit", size: new(160, 44)) { label, damageNumber };
    }

    private static Node BuildOthersDamage()
    {
        var label = Labels.CreateNumberLabel("", 15, Theme.TextColor);
        var background = new RoundedPanel { Radius = 7, Color = BattleScreen.LabelBackground };
        return new("Hit", size: new(80, 24))
        {
            new Node("Ground") { background },
            new Node("Number", size: new(80, 24)) { label },
            new DamageNumber { Text = label, Background = background, IsOnLeft = true },
        };
    }
}
