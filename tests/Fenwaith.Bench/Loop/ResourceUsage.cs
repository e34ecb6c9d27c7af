using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>The memory, open handles and threads that a process uses.</summary>
internal sealed record ResourceUsage(
    double ElapsedMinutes, double ManagedMegabytes, double TotalMegabytes, double HandleCount, double ThreadCount)
{
    public static ResourceUsage Measure()
    {
        // Returns unused memory to the operating system first, because it would count as used otherwise.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        using var process = Process.GetCurrentProcess();
        var elapsedMinutes = (DateTime.Now - process.StartTime).TotalMinutes;
        return new(elapsedMinutes, GC.GetTotalMemory(forceFullCollection: true) / 1e6,
            process.WorkingSet64 / 1e6, process.HandleCount, process.Threads.Count);
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{ElapsedMinutes} {ManagedMegabytes} {TotalMegabytes} {HandleCount} {ThreadCount}");

    public static ResourceUsage ParseLine(string line)
    {
        var values = line.Split(' ').Select(static value => double.Parse(value, CultureInfo.InvariantCulture)).ToArray();
        return new(values[0], values[1], values[2], values[3], values[4]);
    }
}
