namespace Fenwaith.Content;

// Labels that float above vehicles: names, health bars and damage numbers.
public static partial class BattleScreen
{
    /// <summary>Width of a health bar. A wider bar wouldn't fit into the shortest vehicle label.</summary>
    private const float BarWidth = 150;

    /// <summary>The health bar of the vehicle that the player aims at.</summary>
    private static Node Health()
    {
        var size = new Vector2(BarWidth, 8);
        var bar = BuildHitPointBar("Bar", radius: 4, out var health);
        bar.Area.Size = size;
        var place = new HealthBar
        {
            EnemyHealth = health,
            MinSize = size,
            MaxSize = size,
            MinYOffset = 0,
            MaxYOffset = 0,
            MinSniperOffset = 0,
            MaxSniperOffset = 0,
            ExtraHeight = 63,
            sniperMultiplier = 1,
        };
        return new Node("HealthBar") { place, bar }.Fill();
    }

    private static Node BuildHitPointBar(string name, float radius, out HitPointBar bar)
    {
        bar = new() { Left = new() { Radius = radius }, Lost = new() { Radius = radius, Color = Theme.Text } };
        return new(name)
        {
            bar,
            Frames.Well(radius),
            Frames.Stretched("Lost", bar.Lost),
            Frames.Stretched("Left", bar.Left),
        };
    }

    public static OtmManager VehicleLabels() => new()
    {
        otmEnemyTemplate = new(VehicleLabel),
        otmFriendTemplate = new(VehicleLabel),
        otmOwnHitTemplate = new(OwnHitNumber),
        otmHitTemplate = new(HitNumber),
    };

    private static readonly VectorIcon _marker = new(
        new IconPart([new(2, 3), new(22, 3), new(12, 22)], Width: 0, Light: -0.85f),
        new IconPart([new(5, 5), new(19, 5), new(12, 18.5f)], Width: 0));

    private static Node VehicleLabel()
    {
        var triangle = new Icon { Shape = _marker };
        var text = Frames.Text("", Theme.Small, weight: FontWeight.SemiBold);
        var plate = new Node("Plate", size: new(135, 28), on: false)
        {
            new RoundBox { Radius = 10, Color = _labelBackground.Fade(0.8f) },
            new Node("Text", size: new(200, 24)) { text },
        };
        return new("Label", size: new(22, 22))
        {
            triangle,
            plate,
            new OverheadLabel { Triangle = triangle, Plate = plate, Text = text },
        };
    }

    /// <summary>
    /// The number that shows how much damage the player has dealt. Smaller numbers beside it show the damage dealt by others, see <see
    /// cref="HitNumber"/>.
    /// </summary>
    private static Node OwnHitNumber()
    {
        var number = Frames.Number("", 30, Theme.Bad);
        number.HasOutline = true;
        number.Weight = FontWeight.Bold;
        var hit = new HitOTM
        {
            guiText = number,
            NearFontSize = 30,
            FarFontSize = 22,
            InitialScale = 1.35f,
            RiseSpeed = 40,
            IsImportant = true,
        };
        return new("OwnHit", size: new(160, 44)) { number, hit };
    }

    private static Node HitNumber()
    {
        var number = Frames.Number("", 15, Theme.Text);
        number.Weight = FontWeight.SemiBold;
        var ground = new RoundBox { Radius = 7, Color = _labelBackground };
        return new("Hit", size: new(80, 24))
        {
            new Node("Ground") { ground },
            new Node("Number", size: new(80, 24)) { number },
            new HitOTM { guiText = number, Background = ground, Side = -1 },
        };
    }
}
