using Fenwaith.Tests;

// A run fails if the game logs an error, because a broken game gives wrong results. Failed account checks don't count, because many
// benchmarks run without an account server.
var errors = 0;
Log.Failed += (text, _) => errors += text.StartsWith("IsExistNick.php", StringComparison.Ordinal) ? 0 : 1;

// Some benchmarks start this program again to do a part of their work in a separate process.
if (args is [ServerProcess.Verb, var kind]) return ServerProcess.Serve(kind);
if (args is [MapLoadingBench.Verb, var map])
{
    MapLoadingBench.Open(map);
    return Result();
}
if (args is [LoopGame.Verb, var server, var folder, var seed, var minutes, var rounds, .. var account])
    return LoopGame.Play(server, folder,
        Number<int>(seed), Number<double>(minutes), Number<int>(rounds), account);

// Without arguments, all benchmarks run. Use a release build on an otherwise idle machine.
var benches = typeof(Bench).Assembly.GetTypes()
    .Where(static type => type.IsSubclassOf(typeof(Bench)) && !type.IsAbstract)
    .OrderBy(static type => type.Name)
    .ToDictionary(Bench.NameOf, StringComparer.OrdinalIgnoreCase);
var unknown = args.FirstOrDefault(name => !benches.ContainsKey(name));
if (unknown != null)
{
    Console.Error.WriteLine($"Unknown benchmark \"{unknown}\". Available: {string.Join(' ', benches.Keys)}");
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
