namespace Fenwaith.Game;

/// <summary>
/// A thing of the map that gives way when a vehicle drives into it. The machine that drives the vehicle decides, and all others do
/// the same with the thing. Its node carries a volume.
/// </summary>
public abstract class Breakable : Component
{
    /// <summary>It has given way and no longer counts.</summary>
    internal bool IsBroken => BrokenTowards != null;

    /// <summary>In whole degrees; none while it stands.</summary>
    internal int? BrokenTowards { get; private set; }

    public override void VolumeEntered(Collider other)
    {
        // What a robot feels its surroundings with reaches farther than the robot.
        if (IsBroken || other.Node.Name == "DetectionCollider") return;
        if (other.Node.GetAbove<VehicleController>() is not { IsLocal: true } vehicle) return;
        var away = Node.Position - vehicle.Node.Position;
        var heading = (int)MathF.Round(float.RadiansToDegrees(MathF.Atan2(away.X, away.Z)));
        Break(heading);
        BreakableList.Instance?.Tell(this, heading);
    }

    /// <param name="heading">Whole degrees, so that it goes the same way everywhere.</param>
    public void Break(int heading)
    {
        if (IsBroken) return;
        BrokenTowards = heading;
        GiveWay(heading);
    }

    /// <summary>It broke while this machine was not in the room.</summary>
    internal void HasBroken(int heading)
    {
        if (IsBroken) return;
        BrokenTowards = heading;
        HaveGivenWay(heading);
    }

    protected abstract void GiveWay(int heading);

    /// <summary>What is left of it some time later: as a rule nothing.</summary>
    protected virtual void HaveGivenWay(int heading) => Node.Destroy();
}
