namespace Fenwaith.Engine;

/// <summary>Something that takes time, such as a routine or a request.</summary>
public interface IOperation
{
    bool IsFinished { get; }
}

/// <summary>The condition on which a routine continues.</summary>
public readonly struct Wait
{
    internal enum WaitKind { Seconds, Frames, Steps, Drawn, Operation }

    internal WaitKind Condition { get; private init; }
    internal double Amount { get; private init; }
    internal IOperation? Operation { get; private init; }

    /// <summary>Waits in game time, which stands still at time scale 0. A value of 0 waits for the next frame.</summary>
    public static Wait ForSeconds(double duration) => new() { Condition = WaitKind.Seconds, Amount = duration };

    public static Wait ForFrames(int count) => new() { Condition = WaitKind.Frames, Amount = count };

    /// <summary>Waits for a number of physics steps. At high frame rates, some frames have none.</summary>
    public static Wait ForSteps(int count) => new() { Condition = WaitKind.Steps, Amount = count };
    public static Wait UntilDrawn() => new() { Condition = WaitKind.Drawn };
    public static Wait ForOperation(IOperation operation) => new() { Condition = WaitKind.Operation, Operation = operation };
}
