namespace Fenwaith.Game;

/// <summary>Rolls on a ball. The robot stands on a single point, and leans with the ground around it.</summary>
public sealed class RolloParameters : DriveParameters
{
    private const float Edge = 1.3f, DegreesAtOnce = 10;

    public RolloParameters() => maxDeltaAngleAverageNormal = DegreesAtOnce;

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = Smooth(NormalAcross(-Node.Up, Ground, Ground, Edge));
        Show(steer);
        return normal;
    }

    public override Vector3 GetDynamicHeight() => StepTo(HeightAtMiddle(Ground));

    public override void Touched(in Contact contact)
    {
        if (IsHullAgainstThing(contact)) StopAt(contact);
    }
}
