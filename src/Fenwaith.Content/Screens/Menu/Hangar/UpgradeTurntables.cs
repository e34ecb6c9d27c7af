namespace Fenwaith.Content;

/// <summary>Builds the carousel behind the upgrade page, and the turntables on which it shows the parts of a vehicle.</summary>
internal static class UpgradeTurntables
{
    private const float RingRadius = 6.5f, TurntableRadius = 1.75f;

    // Metres by which the turntable in front of the camera moves forward.
    private const float ForwardOffset = 0.8f;

    public static (Node View, UpgradeCarousel Carousel) BuildView(Node cameraNode)
    {
        var ring = new Node("Ring", position: new(0, 0, RingRadius));
        var view = HangarViews.BuildFixedView("UpgradeView", cameraNode, new(1.55f, 2.2f, -7.2f), new(1.55f, 1.15f, 0)).WithChildren(ring);
        return (view, new() { Ring = ring, Radius = RingRadius });
    }

    [Resource("HANGAR/Turntable")]
    internal static Node BuildTurntable()
    {
        var item = Stands.BuildCannonMount("Item");
        var litStand = Stands.Build(TurntableRadius, isLit: true);
        var darkStand = Stands.Build(TurntableRadius, isLit: false);
        litStand.IsOn = false;
        var sparks = new Emitter
        {
            Shape = ParticleShape.Glow, IsEmitting = false, EmissionRate = 9, Loops = true, Lifetime = 2.2f,
            StartSpeed = 0.9f,
            StartRadius = TurntableRadius, StartSize = 0.05f,
            StartColor = Theme.PrimaryColor, EndColor = Theme.PrimaryColor.Fade(0),
        };
        var effect = new Node("Effect", position: new(0, Stands.Height, 0), rotation: new(-90, 0, 0)) { sparks };
        var movingNode = new Node("MoveObject") { litStand, darkStand, item, effect };
        var activePoint = new Node("ActivePoint", position: new(0, 0, -ForwardOffset));
        var hub = new Turntable
        {
            Item = item,
            LitStand = litStand,
            DarkStand = darkStand,
            MoveObject = movingNode,
            ActivePoint = activePoint,
            Effect = sparks,
        };
        return new("Turntable") { hub, movingNode, activePoint };
    }
}
