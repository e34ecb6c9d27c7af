namespace Fenwaith.Tests;

/// <summary>A measurement. The program finds it by its class, and its name is the class name without "Bench".</summary>
public abstract class Bench
{
    public string Name => NameOf(GetType());

    internal static string NameOf(Type type) => type.Name.EndsWith("Bench", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    public abstract void Run(Report report);

    /// <summary>Reads a number from an environment variable. For example, MINUTES=5 shortens a long measurement.</summary>
    internal static int Setting(string name, int usual)
    {
        var text = Environment.GetEnvironmentVariable(name);
        return int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : usual;
    }
}

/// <summary>Prints results as lines of the form `name value unit`.</summary>
public sealed class Report(string prefix)
{
    public void Add(string name, double value, string unit) =>
        Console.WriteLine($"{prefix}.{name} {value.ToString("0.####", CultureInfo.InvariantCulture)} {unit}");

    /// <summary>Prints median, 99th percentile and maximum.</summary>
    public void Spread(string name, List<double> values, string unit)
    {
        values.Sort();
        Add($"{name}-median", values[values.Count / 2], unit);
        Add($"{name}-99%", values[Math.Min(values.Count - 1, values.Count * 99 / 100)], unit);
        Add($"{name}-worst", values[^1], unit);
    }
}
