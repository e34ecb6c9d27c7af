namespace Fenwaith.Game;

/// <summary>
/// An object on the map that breaks when a vehicle drives into it. The client that simulates the vehicle decides when this happens, and
/// reports it to the others. The node needs a trigger volume.
/// </summary>
public abstract class Breakable : Component
{
    internal bool IsBroken => BreakHeading != null;

    /// <summary>The direction in which the object broke, in whole degrees. Null while it is intact.</summary>
    internal int? BreakHeading { get; private set; }

    public override void OnVolumeEntered(Collider other)
    {
        // Ignores the volume with which a robot detects its surroundings, because it is larger than the robot.
        if (IsBroken || other.Node.Name == "DetectionCollider") return;
        if (other.Node.GetAbove<VehicleController>() is not { IsLocal: true } vehicle) return;
        var offset = Node.Position - vehicle.Node.Position;
        var heading = (int)MathF.Round(float.RadiansToDegrees(MathF.Atan2(offset.X, offset.Z)));
        Break(heading);
        BreakableList.Instance?.ReportBroken(this, heading);
    }

    /// <param name="heading">Direction in whole degrees, so that the object breaks the same way on all clients.</param>
    public void Break(int heading)
    {
        if (IsBroken) return;
        BreakHeading = heading;
        StartBreaking(heading);
    }

    /// <summary>Shows the object as broken, without effects. Called if it broke while this client wasn't in the room.</summary>
    internal void RestoreBrokenState(int heading)
    {
        if (IsBroken) return;
        BreakHeading = heading;
        ShowRemains(heading);
    }

    protected abstract void StartBreaking(int heading);

    /// <summary>Shows what is left of an object that broke some time ago. By default, nothing is left.</summary>
    protected virtual void ShowRemains(int heading) => Node.Destroy();
}
