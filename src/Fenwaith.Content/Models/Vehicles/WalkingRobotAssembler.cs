namespace Fenwaith.Content;

/// <summary>Builds walking robots for battles.</summary>
internal sealed class WalkingRobotAssembler(Tank tank, WalkingVehicleController controller) : RobotAssembler(tank, controller)
{
    private static readonly HitBox _rightLeg = new(new(0.86f, 1.1f, -0.2f), new(0.56f, 1.3f, 1));

    private static readonly HitBox[] _hitBoxes =
    [
        new(new(0, 3.28f, 0.1f), new(1.95f, 1.35f, 2.5f)), // torso
        new(new(0, 3.15f, 0.24f), new(3.15f, 1.1f, 1.4f)), // arms
        new(new(0, 1.85f, -0.36f), new(2.1f, 1.55f, 1.84f)), // hips, with everything in front of the engine's jets
        _rightLeg,
        _rightLeg.Mirror(),
    ];

    private readonly WalkingVehicleController _walkingController = controller;

    protected override void AddParts()
    {
        AddBody(_hitBoxes, clearance: 0.9f);
        var legs = new WalkAnimator(Model, Scale);
        var drive = new WalkParameters
        {
            Gait = { Animator = legs.Animator, CyclesPerSecondPerKmh = legs.AnimationSpeedPerKmh },
            FullThrottleTurnSpeed = 60,
        };
        AddGroundDrive(drive, halfWidth: 0.9f, frontZ: 0.7f, rearZ: -0.7f);
        Vehicle.Add(legs.Animator);
        AddStepSound();
        StepController[] feet = [.. Shape.FindJoints(JointKind.Foot).Select(AddSole)];
        legs.FootLanded = leg => feet[leg].Step();
    }

    private void AddStepSound()
    {
        _walkingController.StepAudio = new()
        {
            Sound = Library.Find<Sound>("SOUNDS/Step"),
            Reach = 90,
            Pitch = float.Lerp(1.3f, 0.8f, Design.TierFraction),
            Volume = float.Lerp(0.35f, 0.7f, Design.TierFraction),
        };
        Vehicle.Add(new Node("Steps") { _walkingController.StepAudio });
    }

    /// <summary>Adds the part of a foot that leaves footprints and raises dust.</summary>
    private StepController AddSole(JointPlan foot)
    {
        var hasReverseFeet = Design.Style.HasReverseFeet;
        var dust = VehicleEffects.CreateStepDust(Scale);
        var step = new StepController
        {
            Owner = _walkingController,
            FootPrintType = Design.Style.FootprintKind,
            IsReverseFoot = hasReverseFeet,
            FootPrintSize = new Vector2(0.66f, 1.36f) * Scale,
            FootPrintEffect = dust,
        };
        var forwardOffset = (hasReverseFeet ? -0.16f : 0.16f) * Scale;
        FindPart(foot).Add(new Node("Sole", position: new(0, -foot.Pivot.Y, forwardOffset)) { step, dust });
        return step;
    }
}
