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

    internal WaitKind Kind { get; private init; }
    internal double Amount { get; private init; }
    internal IOperation? Operation { get; private init; }

    /// <summary>Waits in game time, which stands still at time scale 0. A value of 0 waits for the next frame.</summary>
    public static Wait ForSeconds(double duration) => new() { Kind = WaitKind.Seconds, Amount = duration };

    public static Wait ForFrames(int count) => new() { Kind = WaitKind.Frames, Amount = count };

    /// <summary>Waits for a number of physics steps. At high frame rates, some frames have none.</summary>
    public static Wait ForSteps(int count) => new() { Kind = WaitKind.Steps, Amount = count };
    public static Wait UntilDrawn() => new() { Kind = WaitKind.Drawn };
    public static Wait ForOperation(IOperation operation) => new() { Kind = WaitKind.Operation, Operation = operation };
}
