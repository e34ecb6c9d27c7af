namespace Fenwaith.Tests;

/// <summary>Measures something. The program finds it by its class; its name is the class's without "Bench".</summary>
public abstract class Bench
{
    public string Name => NameOf(GetType());

    internal static string NameOf(Type type) => type.Name.EndsWith("Bench", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    public abstract void Run(Report report);

    /// <summary>What the environment says, such as MINUTES=5 to make a long measurement a short one.</summary>
    internal static int Setting(string name, int usual)
    {
        var text = Environment.GetEnvironmentVariable(name);
        return int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : usual;
    }
}

/// <summary>Prints figures, one `name value unit` a line.</summary>
public sealed class Report(string prefix)
{
    public void Add(string name, double value, string unit) =>
        Console.WriteLine($"{prefix}.{name} {value.ToString("0.####", CultureInfo.InvariantCulture)} {unit}");

    /// <summary>Median, 99 % and worst of some measurements.</summary>
    public void Spread(string name, List<double> values, string unit)
    {
        values.Sort();
        Add($"{name}-median", values[values.Count / 2], unit);
        Add($"{name}-99%", values[Math.Min(values.Count - 1, values.Count * 99 / 100)], unit);
        Add($"{name}-worst", values[^1], unit);
    }
}
