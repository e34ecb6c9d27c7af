using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>The memory, open handles and threads that a process uses.</summary>
internal sealed record Use(double Minute, double Managed, double Whole, double Handles, double Threads)
{
    public static Use Now()
    {
        // Returns unused memory to the operating system first, because it would count as used otherwise.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        using var own = Process.GetCurrentProcess();
        var minute = (DateTime.Now - own.StartTime).TotalMinutes;
        return new(minute, GC.GetTotalMemory(forceFullCollection: true) / 1e6,
            own.WorkingSet64 / 1e6, own.HandleCount, own.Threads.Count);
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Minute} {Managed} {Whole} {Handles} {Threads}");

    public static Use Read(string line)
    {
        var figures = line.Split(' ').Select(static figure => double.Parse(figure, CultureInfo.InvariantCulture)).ToArray();
        return new(figures[0], figures[1], figures[2], figures[3], figures[4]);
    }
}
