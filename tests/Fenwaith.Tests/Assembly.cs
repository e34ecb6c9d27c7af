// A process can hold only one game, because its managers are static. Tests therefore run in parallel in separate processes.
[assembly: TestFramework(typeof(Fenwaith.Tests.ParallelTestFramework))]
[assembly: TestCollectionOrderer(typeof(Fenwaith.Tests.SlowestFirstOrderer))]

// Shows the console output of a test next to its failure.
[assembly: CaptureConsole]

[assembly: Fenwaith.Tests.LoggedErrorsFail]
