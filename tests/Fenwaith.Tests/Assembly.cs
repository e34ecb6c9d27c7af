// One process holds one game, and its managers are static: tests run beside each other in programs of their own.
[assembly: TestFramework(typeof(Fenwaith.Tests.ManyPrograms))]
[assembly: TestCollectionOrderer(typeof(Fenwaith.Tests.LongestFirst))]

// What a test writes to the console stands beside its failure.
[assembly: CaptureConsole]

[assembly: Fenwaith.Tests.LoggedErrorsFail]
