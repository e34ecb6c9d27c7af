namespace Fenwaith.Tests;

/// <summary>A component that records which of its lifecycle methods were called, in order.</summary>
public sealed class LifecycleRecorder(List<string> recordedSteps, string prefix = "") : Component
{
    public Action<string>? OnStep { get; init; }

    private void RecordStep(string step)
    {
        recordedSteps.Add(prefix + step);
        OnStep?.Invoke(step);
    }

    public override void OnCreated() => RecordStep("Created");
    public override void OnStarted() => RecordStep("Started");
    public override void OnDestroyed() => RecordStep("Ended");
    public override void OnFrame() => RecordStep("Frame");
    public override void OnLateFrame() => RecordStep("LateFrame");
    public override void OnPhysicsStep() => RecordStep("PhysicsStep");
}
