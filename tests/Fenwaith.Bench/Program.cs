using Fenwaith.Tests;

// A run fails if the game logs an error, because a broken game gives wrong results. Failed account checks don't count, because many
// benchmarks run without an account server.
var errorCount = 0;
Log.ErrorLogged += (text, _) => errorCount += text.StartsWith("IsExistNick.php", StringComparison.Ordinal) ? 0 : 1;

// Some benchmarks start this program again to do a part of their work in a separate process.
if (args is [ServerProcess.LaunchArgument, var serverKind]) return ServerProcess.RunServer(serverKind);
if (args is [MapLoadingBench.LaunchArgument, var mapName])
{
    MapLoadingBench.MeasureMap(mapName);
    return GetExitCode();
}
if (args is [LoopGame.LaunchArgument, var serverAddress, var dataFolder, var seed, var minutes, var battleCount, .. var credentials])
    return LoopGame.RunGame(serverAddress, dataFolder,
        ParseNumber<int>(seed), ParseNumber<double>(minutes), ParseNumber<int>(battleCount), credentials);

// Without arguments, all benchmarks run. Use a release build on an otherwise idle machine.
var benchmarkTypes = typeof(Bench).Assembly.GetTypes()
    .Where(static type => type.IsSubclassOf(typeof(Bench)) && !type.IsAbstract)
    .OrderBy(static type => type.Name)
    .ToDictionary(Bench.GetName, StringComparer.OrdinalIgnoreCase);
var unknownName = args.FirstOrDefault(name => !benchmarkTypes.ContainsKey(name));
if (unknownName != null)
{
    Console.Error.WriteLine($"Unknown benchmark \"{unknownName}\". Available: {string.Join(' ', benchmarkTypes.Keys)}");
    return 2;
}
foreach (var name in args.Length > 0 ? args : [.. benchmarkTypes.Keys])
{
    var benchmark = (Bench)Activator.CreateInstance(benchmarkTypes[name])!;
    benchmark.Run(new Report(benchmark.Name));
}
return GetExitCode();

int GetExitCode() => errorCount == 0 ? 0 : 1;
static T ParseNumber<T>(string text) where T : INumber<T> => T.Parse(text, CultureInfo.InvariantCulture);
