namespace Fenwaith.Content;

/// <summary>Builds walking robots for battles.</summary>
internal sealed class WalkingRobotAssembler(Tank tank) : RobotAssembler<WalkingVehicleController>(tank, new())
{
    private static readonly HitBox _torso = new(Centre: new(0, 3.28f, 0.1f), Size: new(1.95f, 1.35f, 2.5f));
    private static readonly HitBox _arms = new(Centre: new(0, 3.15f, 0.24f), Size: new(3.15f, 1.1f, 1.4f));
    private static readonly HitBox _rightLeg = new(Centre: new(0.86f, 1.1f, -0.2f), Size: new(0.56f, 1.3f, 1));

    /// <summary>The hips, with everything in front of the engine's jets.</summary>
    private static readonly HitBox _hips = new(Centre: new(0, 1.85f, -0.36f), Size: new(2.1f, 1.55f, 1.84f));

    protected override RobotBody SolidParts { get; } =
        new(_torso, _arms, _hips, _rightLeg, _rightLeg.Mirror()) { Clearance = 0.9f };

    protected override void AddMovingParts()
    {
        var walk = new WalkAnimator(Model, Scale);
        var drive = new WalkParameters
        {
            Gait = { Animator = walk.Animator, CyclesPerSecondPerKmh = walk.CyclesPerSecondPerKmh },
            FullThrottleTurnSpeed = 60,
        };
        AddGroundDrive(drive, halfWidth: 0.9f, frontZ: 0.7f, rearZ: -0.7f);
        Vehicle.Add(walk.Animator);
        Controller.StepAudio = new()
        {
            Sound = Library.Find<Sound>("SOUNDS/Step"),
            Reach = 90,
            Pitch = float.Lerp(1.3f, 0.8f, Design.TierFraction),
            Volume = float.Lerp(0.35f, 0.7f, Design.TierFraction),
        };
        Vehicle.Add(new Node("Steps") { Controller.StepAudio });
        StepController[] feet = [.. Shape.FindJoints(JointKind.Foot).Select(AddFoot)]; // right and left, like the animated legs
        walk.FootLanded = leg => feet[leg].Step();
    }

    private StepController AddFoot(JointPlan foot)
    {
        var hasReverseFeet = Design.Style.HasReverseFeet;
        var dust = VehicleEffects.CreateStepDust(Scale);
        var footSteps = new StepController
        {
            Owner = Controller,
            FootPrintType = Design.Style.FootprintKind,
            IsReverseFoot = hasReverseFeet,
            FootPrintSize = new Vector2(0.66f, 1.36f) * Scale,
            FootPrintEffect = dust,
        };
        var forwardOffset = (hasReverseFeet ? -0.16f : 0.16f) * Scale;
        FindPart(foot).Add(new Node("Sole", position: new(0, -foot.Pivot.Y, forwardOffset)) { footSteps, dust });
        return footSteps;
    }
}
