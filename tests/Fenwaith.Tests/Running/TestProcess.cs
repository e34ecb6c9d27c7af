using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Xunit.Runner.Common;
using Xunit.Sdk;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// A child process that runs tests. Each line of its input contains the test cases of one class. It prints their results.
/// </summary>
internal sealed class TestProcess(ITestFrameworkExecutionOptions options) : IDisposable
{
    /// <summary>
    /// A test process counts as hung after this long without any output. The slowest test takes a minute, or more than ten minutes on a
    /// busy machine with few cores.
    /// </summary>
    private static readonly TimeSpan _hangTimeout = TimeSpan.FromMinutes(30);

    private readonly ChildProcess _process = new(RunTests, options.ToJson());

    public bool IsAlive { get; private set; } = true;

    /// <summary>
    /// Runs tests in the child process and reports their results in this one. If the process dies or hangs, the remaining tests count as
    /// failed.
    /// </summary>
    public async Task<RunSummary> Run(IReadOnlyCollection<IXunitTestCase> testCases, XunitTestAssemblyRunnerContext context)
    {
        var remainingTests = testCases.ToDictionary(static test => test.UniqueID);
        var summary = new RunSummary();
        _process.WriteLine(string.Join(' ', testCases.Select(static test => SerializationHelper.Instance.Serialize(test))));
        while (await ReadMessage() is { } message)
        {
            if (message is ITestAssemblyFinished) return summary;
            if (message is ITestAssemblyStarting) continue;
            if (message is ITestCaseFinished test)
            {
                remainingTests.Remove(test.TestCaseUniqueID);
                summary.Aggregate(new()
                {
                    Total = test.TestsTotal,
                    Failed = test.TestsFailed,
                    Skipped = test.TestsSkipped,
                    NotRun = test.TestsNotRun,
                    Time = test.ExecutionTime,
                });
            }
            context.MessageBus.QueueMessage(message);
        }

        IsAlive = false;
        Dispose();
        const string failureMessage = "The program that ran this class ended or hung before this test was done.";
        summary.Aggregate(
            XunitRunnerHelper.FailTestCases(context.MessageBus, context.CancellationTokenSource, remainingTests.Values, failureMessage));
        return summary;
    }

    private async Task<IMessageSinkMessage?> ReadMessage()
    {
        using var timeout = new CancellationTokenSource(_hangTimeout);
        try
        {
            if (await _process.ReadLineAsync(timeout.Token) is not { } line) return null;
            return MessageSinkMessageDeserializer.Deserialize(line, diagnosticMessageSink: null);
        }
        catch (OperationCanceledException)
        {
            return null;
        }
    }

    public void Dispose() => _process.Dispose();

    private static void RunTests(string serializedOptions)
    {
        // Games use the system's language, but the tests expect English texts. Numbers and dates keep the system's formats.
        CultureInfo.DefaultThreadCurrentUICulture = new("en");
        var assembly = new XunitTestAssembly(typeof(TestProcess).Assembly, configFilePath: null);
        TestContext.SetForInitialization(diagnosticMessageSink: null, diagnosticMessages: false, internalDiagnosticMessages: false);
        var messageWriter = new JsonMessageWriter(Console.Out);
        while (Console.ReadLine() is { } line)
        {
            var testCases = line.Split(' ')
                .Select(static test => SerializationHelper.Instance.Deserialize<IXunitTestCase>(test)!)
                .ToArray();
            var executionOptions = TestFrameworkOptions.ForExecutionFromSerialization(serializedOptions);
            XunitTestAssemblyRunner.Instance.Run(assembly, testCases, messageWriter, executionOptions, default)
                .AsTask().GetAwaiter().GetResult();
        }
    }

    private sealed class JsonMessageWriter(TextWriter output) : IMessageSink
    {
        public bool OnMessage(IMessageSinkMessage message)
        {
            output.WriteLine(message.ToJson());
            return true;
        }
    }
}
