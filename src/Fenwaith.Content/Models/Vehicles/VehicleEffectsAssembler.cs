namespace Fenwaith.Content;

/// <summary>Creates the effects of a vehicle: shields, fire, smoke and engine sounds. All of them are switched off at first.</summary>
internal sealed class VehicleEffectsAssembler(VehicleDesign design, VehicleShape shape)
{
    public void AddTo(VehicleController controller)
    {
        AddShields(controller);
        AddFire(controller);
        controller.Health.Smoke = new Node(
            "Smoke", position: new(0, shape.Bounds.Max.Y * 0.7f, shape.Bounds.Min.Z * 0.5f), rotation: new(-90, 0, 0), isOn: false)
        {
            VehicleEffects.CreateEngineSmoke(),
        };
        controller.EngineSound.IdleLoop = CreateEngineSpeaker(pitch: 0.7f, volume: 0.25f);
        controller.EngineSound.BusyLoop = CreateEngineSpeaker(pitch: 1, volume: 0.5f);
    }

    private void AddShields(VehicleController controller)
    {
        var (min, max) = shape.Bounds;
        // the shield doesn't cover the gun, which sticks out
        var halfSize = new Vector3(max.X, max.Y / 2, -min.Z) * 1.12f;
        controller.EnergyShield.Bubble = ShieldVisuals.CreateShield(halfSize, VehiclePaints.FriendColor);
        controller.Health.ForceField.Effect = new Node("ForceField", isOn: false)
        {
            ShieldVisuals.CreateBubble(halfSize * 0.95f, 0xFFD9A0),
        };
        controller.EnergyShield.Bubble.LocalPosition = controller.Health.ForceField.Effect.LocalPosition = new(0, max.Y / 2, 0);
        controller.Health.ForceField.FlashSeconds = 0.15f;
    }

    private void AddFire(VehicleController controller)
    {
        var (min, max) = shape.Bounds;
        // On walking and rolling robots, flames are only visible if they are on the back.
        var isFireOnBack = design.Kind is VehicleKind.Walking or VehicleKind.Rolling;
        var position = new Vector3(0, max.Y * 0.6f, min.Z * (isFireOnBack ? 1 : 0.6f));
        var flameSize = MathF.Max(0.9f, max.Y * 0.45f); // the flames rise above the turret, to be visible from the front too
        controller.EngineFire.Flames = new Node("Burning", position: position, isOn: false)
        {
            VehicleEffects.CreateFire(flameSize),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Fire"), AutoPlay = true, Loops = true, Reach = 100 },
        };
        controller.EngineFire.ExtinguishEffect = new Node("PuttingOut", position: position, isOn: false)
        {
            VehicleEffects.CreateExtinguisherFoam(size: 0.9f),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/PuttingOut"), AutoPlay = true, Reach = 100, Volume = 0.7f },
        };
    }

    private Speaker CreateEngineSpeaker(float pitch, float volume)
    {
        var name = design.Kind switch { VehicleKind.Flying => "Rotor", VehicleKind.Walking => "Robot", _ => design.Kind.ToString() };
        return new() { Sound = Library.Find<Sound>("SOUNDS/Engine" + name), Loops = true, Reach = 120, Pitch = pitch, Volume = volume };
    }

    /// <summary>Adds the effects of a destroyed vehicle: flying plates in its paint, and the smoke of its wreck.</summary>
    public static void AddWreckEffects(VehicleController controller, VehicleDesign design, Vector3 smokePosition)
    {
        var (scale, paints) = (design.Scale, VehiclePaints.GetPaints(design));
        controller.Wreck.Debris =
            new(() => Explosions.CreateSplinters(size: 2 * scale, paints.Main, paints.Secondary, VehiclePaints.Gunmetal));
        controller.Wreck.Smoke = new(() => VehicleEffects.CreateWreckSmoke(size: 1.1f * scale));
        controller.Wreck.SmokeJoint = new Node("WreckSmoke", position: smokePosition);
        controller.Wreck.Model!.Add(controller.Wreck.SmokeJoint);
    }
}
