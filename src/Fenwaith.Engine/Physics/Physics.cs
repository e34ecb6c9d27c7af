namespace Fenwaith.Engine;

/// <summary>The simulated world behind bodies, colliders and rays.</summary>
internal static class Physics
{
    /// <summary>Wheels, forces and solver for one step; moving bodies take their nodes along.</summary>
    public static void Step() { }

    /// <summary>Tells who entered and left volumes and who touches whom. Handlers may create and destroy anything.</summary>
    public static void Report() { }

    /// <summary>Places smooth bodies for this frame.</summary>
    /// <param name="share">0: at the step before last, 1: at the last one.</param>
    public static void ShowBetweenSteps(float share) { }

    public static void Reset() { }
}
