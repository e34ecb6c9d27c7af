namespace Fenwaith.Game;

/// <summary>Turns the visible wheels of a car, and the tracks that some models have around them.</summary>
public sealed class CarAnimation(CarWheels wheels, CarTrack leftTrack, CarTrack rightTrack)
{
    private TrackSpeeds _trackSpeeds;

    /// <summary>Measures in each physics step how fast the tracks have to run until the next one.</summary>
    public void MeasureTrackSpeeds() =>
        _trackSpeeds = new(wheels.GetAverageRpm(isLeft: true), wheels.GetAverageRpm(isLeft: false));

    /// <summary>Turns each wheel as fast as its physics wheel, for one frame.</summary>
    public void FollowPhysics()
    {
        foreach (var wheel in wheels.All) wheel.Animate(wheel.Physics.Rpm);
        RunTracks();
    }

    /// <summary>Rolls all wheels at the same speed over the ground, for one frame. The physics wheels of remote cars don't turn.</summary>
    public void Roll(float rpm)
    {
        foreach (var wheel in wheels.All) wheel.Animate(rpm);
        wheels.PlaceOnGround();
        _trackSpeeds = new(rpm, rpm);
        RunTracks();
    }

    private void RunTracks()
    {
        leftTrack.Run(_trackSpeeds.LeftRpm);
        rightTrack.Run(_trackSpeeds.RightRpm);
    }
}
