namespace Fenwaith.Game;

/// <summary>The drive of a robot that rolls on a ball. The robot stands on a single point, and leans with the ground around it.</summary>
public sealed class RolloParameters : DriveParameters
{
    private const float MinEdgeDepth = 1.3f, MaxNormalChange = 10;

    public RolloParameters() => Suspension.MaxNormalChange = MaxNormalChange;

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = Suspension.SmoothNormal(Ground.GetNormal(-Node.Up, RobotGround.GroundLayers, RobotGround.GroundLayers, MinEdgeDepth));
        ShowMovement(steer);
        return normal;
    }

    public override Vector3 GetDynamicHeight() => Suspension.GetStepToGround(Ground.GetHeightAtCentre(RobotGround.GroundLayers));

    public override void OnTouched(in Contact contact) => HandleCollision(contact, recoilImpulse: 0);
}
