namespace Fenwaith.Engine;

/// <summary>A command line option. If it takes a value, it has a placeholder for the value, which is shown in the help text.</summary>
public sealed record CommandOption(string Name, string? Value, string Help);

/// <summary>Parses the command line. Arguments that belong to no option keep their order.</summary>
public sealed class CommandLine
{
    private readonly IReadOnlyList<CommandOption> _known;

    private CommandLine(IReadOnlyList<CommandOption> known) => _known = known;

    public Dictionary<string, string> Options { get; } = [];
    public List<string> Arguments { get; } = [];

    /// <summary>The first error in the command line, as a message for the player; empty if there is none.</summary>
    public string Problem { get; set; } = "";

    public bool Has(string name) => Options.ContainsKey(name);
    public string GetText(string name, string absent = "") => Options.GetValueOrDefault(name, absent);

    /// <summary>Returns the value of an option as a non-negative integer.</summary>
    public int? GetInteger(string name) => ParseOption<int>(name, ParseInteger, "a whole number");

    /// <summary>Returns the value of an option as a number of seconds.</summary>
    public double? GetSeconds(string name) => ParseOption<double>(name, ParseSeconds, "a number of seconds");

    /// <summary>Returns the value of an option as a width and a height, such as 1280x720.</summary>
    public (int Width, int Height)? GetSize(string name) => ParseOption<(int, int)>(name, ParseSize, "a size such as 1280x720");

    /// <summary>Returns the value of an option as a host and its port, such as 192.168.0.2:5055.</summary>
    public (string Host, int Port)? Address(string name) =>
        ParseOption<(string, int)>(name, ParseAddress, "a host and a port such as 192.168.0.2:5055");

    private static int? ParseInteger(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static double? ParseSeconds(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static (int Width, int Height)? ParseSize(string text)
    {
        if (text.Split('x') is not [var left, var right]) return null;
        var (width, height) = (ParseInteger(left), ParseInteger(right));
        return width is >= 320 and <= 16384 && height is >= 200 and <= 16384 ? (width.Value, height.Value) : null;
    }

    /// <summary>Parses a host and a port. Returns null if the text is invalid.</summary>
    public static (string Host, int Port)? ParseAddress(string text)
    {
        var colon = text.LastIndexOf(':');
        var port = ParseInteger(text[(colon + 1)..]);
        return colon > 0 && port is > 0 and <= ushort.MaxValue ? (text[..colon], port.Value) : null;
    }

    /// <summary>Returns the item that was chosen with an option, or null. Capitals, spaces and dashes in its name don't matter.</summary>
    /// <param name="names">Returns all names by which an item can be chosen.</param>
    public T? GetChoice<T>(string name, IEnumerable<T> known, Func<T, string[]> names) where T : class
    {
        if (!Options.TryGetValue(name, out var text)) return null;
        var chosen = known.FirstOrDefault(thing => names(thing)
            .Any(one => Normalize(one) == Normalize(text)));
        if (chosen == null && Problem == "") Problem = $"There is no {name} \"{text}\".";
        return chosen;
    }

    private static string Normalize(string text) => string.Concat(text.Where(char.IsLetterOrDigit)).ToUpperInvariant();

    private T? ParseOption<T>(string name, Func<string, T?> read, string wanted) where T : struct
    {
        if (!Options.TryGetValue(name, out var text)) return null;
        if (read(text) is { } value) return value;
        if (Problem == "") Problem = $"--{name} has to be {wanted}, not \"{text}\".";
        return null;
    }

    public static CommandLine Parse(IReadOnlyList<string> words, params IReadOnlyList<CommandOption> known)
    {
        var line = new CommandLine(known);
        for (var i = 0; i < words.Count && line.Problem == ""; i++)
        {
            if (!words[i].StartsWith("--", StringComparison.Ordinal))
            {
                line.Arguments.Add(words[i]);
                continue;
            }
            var (name, value) = words[i][2..].Split('=', 2) is [var left, var right]
                ? (left, right)
                : (words[i][2..], null);
            var option = known.FirstOrDefault(option => option.Name == name);
            if (option == null) line.Problem = $"Unknown option --{name}.";
            else if (option.Value == null) line.Options[name] = "true";
            else if (value != null) line.Options[name] = value;
            else if (i + 1 < words.Count && !words[i + 1].StartsWith("--", StringComparison.Ordinal))
                line.Options[name] = words[++i];
            else line.Problem = $"--{name} needs {option.Value} after it.";
        }
        return line;
    }

    /// <summary>Returns the help text, with a line for each option.</summary>
    public string Help()
    {
        var names = _known.Select(static option =>
            option.Value == null ? $"--{option.Name}" : $"--{option.Name} {option.Value}")
            .ToArray();
        var width = names.Max(static name => name.Length) + 2;
        return string.Join('\n', _known.Select((option, i) => $"  {names[i].PadRight(width)}{option.Help}"));
    }
}
