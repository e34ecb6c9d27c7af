namespace Fenwaith.Tests;

/// <summary>A component that records which of its lifecycle methods were called, in order.</summary>
public sealed class LifecycleRecorder(List<string> lines, string name = "") : Component
{
    public Action<string>? On { get; init; }

    private void Note(string step)
    {
        lines.Add(name + step);
        On?.Invoke(step);
    }

    public override void Created() => Note("Created");
    public override void Started() => Note("Started");
    public override void Ended() => Note("Ended");
    public override void Frame() => Note("Frame");
    public override void LateFrame() => Note("LateFrame");
    public override void PhysicsStep() => Note("PhysicsStep");
}
