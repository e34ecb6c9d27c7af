namespace Fenwaith.Content;

/// <summary>The effects of a vehicle: shields, fire, smoke and engine sounds. All of them are switched off at first.</summary>
internal sealed class VehicleEffectNodes
{
    public VehicleEffectNodes(VehicleDesign design, VehicleShape shape)
    {
        const float shieldMargin = 1.12f;
        const float forceFieldScale = 0.95f; // inside the shield
        var (min, max) = shape.Bounds;
        // the shields are centred on the turret's axis, and don't cover the gun, which sticks out
        var shieldCentre = new Vector3(0, max.Y / 2, 0);
        var shieldHalfSize = new Vector3(max.X, max.Y / 2, -min.Z) * shieldMargin;
        Shield = ShieldVisuals.CreateShield(shieldHalfSize, VehiclePaints.FriendColor);
        Shield.LocalPosition = shieldCentre;
        ForceField = new Node("ForceField", position: shieldCentre, isOn: false)
        {
            ShieldVisuals.CreateBubble(shieldHalfSize * forceFieldScale, 0xFFD9A0),
        };

        // On walking and rolling robots, flames are only visible if they are on the back.
        var isFireOnBack = design.Kind is VehicleKind.Walking or VehicleKind.Rolling;
        var firePosition = new Vector3(0, max.Y * 0.6f, min.Z * (isFireOnBack ? 1 : 0.6f));
        var flameSize = MathF.Max(0.9f, max.Y * 0.45f); // the flames rise above the turret, to be visible from the front too
        Flames = new Node("Burning", position: firePosition, isOn: false)
        {
            FireEffects.CreateFire(flameSize),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Fire"), AutoPlay = true, Loops = true, Reach = 100 },
        };
        ExtinguisherFoam = new Node("PuttingOut", position: firePosition, isOn: false)
        {
            FireEffects.CreateExtinguisherFoam(size: 0.9f),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/PuttingOut"), AutoPlay = true, Reach = 100, Volume = 0.7f },
        };
        Smoke = new Node("Smoke", position: new(0, max.Y * 0.7f, min.Z * 0.5f), rotation: new(-90, 0, 0), isOn: false)
        {
            VehicleEffects.CreateEngineSmoke(),
        };
        IdleLoop = CreateEngineSpeaker(design.Kind, pitch: 0.7f, volume: 0.25f);
        BusyLoop = CreateEngineSpeaker(design.Kind, pitch: 1, volume: 0.5f);
    }

    /// <summary>The shield that a booster raises, which stops shells.</summary>
    public Node Shield { get; }

    /// <summary>The force field that flashes when the vehicle is hit.</summary>
    public Node ForceField { get; }

    public Node Flames { get; }
    public Node ExtinguisherFoam { get; }

    public Node Smoke { get; }

    public Speaker IdleLoop { get; }

    public Speaker BusyLoop { get; }

    public void ConnectTo(VehicleController vehicle)
    {
        vehicle.EnergyShield.Bubble = Shield;
        vehicle.Health.ForceField.Effect = ForceField;
        vehicle.Health.ForceField.FlashSeconds = 0.15f;
        vehicle.Health.Smoke = Smoke;
        vehicle.EngineFire.Flames = Flames;
        vehicle.EngineFire.ExtinguishEffect = ExtinguisherFoam;
        vehicle.EngineSound.IdleLoop = IdleLoop;
        vehicle.EngineSound.BusyLoop = BusyLoop;
    }

    private static Speaker CreateEngineSpeaker(VehicleKind kind, float pitch, float volume)
    {
        var path = kind switch
        {
            VehicleKind.Tracked => "SOUNDS/EngineTracked",
            VehicleKind.Wheeled => "SOUNDS/EngineWheeled",
            VehicleKind.Walking => "SOUNDS/EngineRobot",
            VehicleKind.Riding => "SOUNDS/EngineRiding",
            VehicleKind.Rolling => "SOUNDS/EngineRolling",
            _ => "SOUNDS/EngineRotor",
        };
        return new() { Sound = Library.Find<Sound>(path), Loops = true, Reach = 120, Pitch = pitch, Volume = volume };
    }
}
