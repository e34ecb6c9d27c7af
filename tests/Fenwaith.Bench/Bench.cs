namespace Fenwaith.Tests;

/// <summary>
/// The base class of all benchmarks. The program finds them by reflection, and names each after its class, without "Bench".
/// </summary>
public abstract class Bench
{
    public string Name => GetName(GetType());

    internal static string GetName(Type type) => type.Name.EndsWith("Bench", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    public abstract void Run(Report report);

    /// <summary>Reads a number from an environment variable. For example, MINUTES=5 shortens long benchmarks.</summary>
    internal static int GetSetting(string name, int defaultValue)
    {
        var text = Environment.GetEnvironmentVariable(name);
        return int.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;
    }
}

/// <summary>Prints benchmark results, one per line, in the form `name value unit`.</summary>
public sealed class Report(string prefix)
{
    public void Add(string name, double value, string unit) =>
        Console.WriteLine($"{prefix}.{name} {value.ToString("0.####", CultureInfo.InvariantCulture)} {unit}");

    /// <summary>Prints the median, the 99th percentile and the maximum of a list of measured values.</summary>
    public void AddPercentiles(string name, List<double> values, string unit)
    {
        values.Sort();
        Add($"{name}-median", values[values.Count / 2], unit);
        Add($"{name}-99%", values[Math.Min(values.Count - 1, values.Count * 99 / 100)], unit);
        Add($"{name}-worst", values[^1], unit);
    }
}
