using Fenwaith.Tests;

// What a game logs as an error makes the whole run fail: its figures may be those of a game that does nothing. Only accounts may be
// missing, since rooms in memory have none behind them.
var errors = 0;
Log.Failed += (text, _) => errors += text.StartsWith("IsExistNick.php", StringComparison.Ordinal) ? 0 : 1;

// A measurement that wants figures apart from its own starts this program once more.
if (args is [ServerProcess.Verb, var kind]) return ServerProcess.Serve(kind);
if (args is [OpeningBench.Verb, var map])
{
    OpeningBench.Open(map);
    return Result();
}
if (args is [LoopGame.Verb, var server, var folder, var seed, var minutes, var rounds, .. var account])
    return LoopGame.Play(server, folder, Number<int>(seed), Number<double>(minutes), Number<int>(rounds), account);

// Without names all run; run them in a release build, on a machine that does nothing else.
var benches = typeof(Bench).Assembly.GetTypes()
    .Where(static type => type.IsSubclassOf(typeof(Bench)) && !type.IsAbstract)
    .OrderBy(static type => type.Name)
    .ToDictionary(Bench.NameOf, StringComparer.OrdinalIgnoreCase);
var unknown = args.FirstOrDefault(name => !benches.ContainsKey(name));
if (unknown != null)
{
    Console.Error.WriteLine($"There is no measurement \"{unknown}\". There are: {string.Join(' ', benches.Keys)}");
    return 2;
}
foreach (var name in args.Length > 0 ? args : [.. benches.Keys])
{
    var bench = (Bench)Activator.CreateInstance(benches[name])!;
    bench.Run(new Report(bench.Name));
}
return Result();

int Result() => errors == 0 ? 0 : 1;
static T Number<T>(string text) where T : INumber<T> => T.Parse(text, CultureInfo.InvariantCulture);
