namespace Fenwaith.Engine;

/// <summary>A command line option. The placeholder is null if the option takes no value.</summary>
public sealed record CommandOption(string Name, string? ValuePlaceholder, string Description);

/// <summary>The program's command line: options, which begin with two dashes, and other arguments.</summary>
/// <remarks>Values are checked when they are read, so read all before <see cref="ErrorMessage"/>.</remarks>
public sealed class CommandLine
{
    private readonly IReadOnlyList<CommandOption> _knownOptions;

    private CommandLine(IReadOnlyList<CommandOption> knownOptions) => _knownOptions = knownOptions;

    /// <summary>Options by name, without the dashes. Those that take no value are "true".</summary>
    public Dictionary<string, string> Options { get; } = [];
    public List<string> Arguments { get; } = [];
    public string ErrorMessage { get; private set; } = "";

    public static CommandLine Parse(IReadOnlyList<string> arguments, params IReadOnlyList<CommandOption> knownOptions)
    {
        var commandLine = new CommandLine(knownOptions);
        for (var i = 0; i < arguments.Count && commandLine.ErrorMessage == ""; i++)
        {
            if (!arguments[i].StartsWith("--", StringComparison.Ordinal))
            {
                commandLine.Arguments.Add(arguments[i]);
                continue;
            }
            var nameAndValue = arguments[i][2..].Split('=', 2);
            var name = nameAndValue[0];
            var isValueNext = i + 1 < arguments.Count && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal);
            var option = knownOptions.FirstOrDefault(candidate => candidate.Name == name);
            if (option == null) commandLine.ErrorMessage = $"Unknown option --{name}.";
            else if (option.ValuePlaceholder == null) commandLine.Options[name] = "true";
            else if (nameAndValue.Length > 1) commandLine.Options[name] = nameAndValue[1];
            else if (isValueNext) commandLine.Options[name] = arguments[++i];
            else commandLine.ErrorMessage = $"--{name} needs {option.ValuePlaceholder} after it.";
        }
        return commandLine;
    }

    public bool HasOption(string name) => Options.ContainsKey(name);
    public string GetText(string name, string defaultValue = "") => Options.GetValueOrDefault(name, defaultValue);

    public int? GetInteger(string name) => ParseOption<int>(name, ParseInteger, "a whole number");

    public double? GetSeconds(string name) => ParseOption<double>(name, ParseSeconds, "a number of seconds");

    public (int Width, int Height)? GetSize(string name) =>
        ParseOption<(int, int)>(name, ParseSize, "a size such as 1280x720");

    public (string Host, int Port)? GetAddress(string name) =>
        ParseOption<(string, int)>(name, ParseAddress, "a host and a port such as 192.168.0.2:5055");

    /// <summary>Returns the chosen item, or null. Capitals, spaces and dashes don't matter.</summary>
    /// <param name="getNames">Returns all names by which an item can be chosen.</param>
    public T? GetChoice<T>(string name, IEnumerable<T> choices, Func<T, string[]> getNames) where T : class
    {
        if (!Options.TryGetValue(name, out var text)) return null;
        var normalizedText = Normalize(text);
        var choice = choices.FirstOrDefault(
            candidate => getNames(candidate).Any(candidateName => Normalize(candidateName) == normalizedText));
        if (choice == null && ErrorMessage == "") ErrorMessage = $"There is no {name} \"{text}\".";
        return choice;
    }

    private static string Normalize(string text) => string.Concat(text.Where(char.IsLetterOrDigit)).ToUpperInvariant();

    public string GetHelpText()
    {
        var names = _knownOptions.Select(static option =>
            option.ValuePlaceholder == null ? $"--{option.Name}" : $"--{option.Name} {option.ValuePlaceholder}")
            .ToArray();
        var width = names.Max(static name => name.Length) + 2;
        var lines = _knownOptions.Select((option, i) => $"  {names[i].PadRight(width)}{option.Description}");
        return string.Join('\n', lines);
    }

    private T? ParseOption<T>(string name, Func<string, T?> parse, string expectedFormat) where T : struct
    {
        if (!Options.TryGetValue(name, out var text)) return null;
        if (parse(text) is { } value) return value;
        if (ErrorMessage == "") ErrorMessage = $"--{name} has to be {expectedFormat}, not \"{text}\".";
        return null;
    }

    private static int? ParseInteger(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static double? ParseSeconds(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static (int Width, int Height)? ParseSize(string text)
    {
        var parts = text.Split('x');
        if (parts.Length != 2) return null;
        var (width, height) = (ParseInteger(parts[0]), ParseInteger(parts[1]));
        return width is >= 320 and <= 16384 && height is >= 200 and <= 16384 ? (width.Value, height.Value) : null;
    }

    public static (string Host, int Port)? ParseAddress(string text)
    {
        var colon = text.LastIndexOf(':');
        var port = ParseInteger(text[(colon + 1)..]);
        return colon > 0 && port is > 0 and <= ushort.MaxValue ? (text[..colon], port.Value) : null;
    }
}
