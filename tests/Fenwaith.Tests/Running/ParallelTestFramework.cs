using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using System.Threading;
using System.Threading.Tasks;
using Xunit.Sdk;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Distributes the test classes over several processes. Their number is limited by the number of cores and the free memory. Each process
/// takes the next class when it has finished one. The command line or editor sees a single test run.
/// </summary>
public sealed class ParallelTestFramework : XunitTestFramework
{
    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) =>
        new TestExecutor(new XunitTestAssembly(assembly, configFilePath: null));

    private sealed class TestExecutor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        /// <summary>The number of processes that fit into free memory. Each needs up to one gigabyte.</summary>
        private static int MaxProcessesInMemory
        {
            get
            {
                GC.Collect(0); // memory figures are only available after a garbage collection
                var memoryInfo = GC.GetGCMemoryInfo();
                return Math.Max(1, (int)((memoryInfo.TotalAvailableMemoryBytes - memoryInfo.MemoryLoadBytes) >> 30));
            }
        }

        public override async ValueTask RunTestCases(
            IReadOnlyCollection<IXunitTestCase> testCases, IMessageSink messageSink,
            ITestFrameworkExecutionOptions options, CancellationToken cancellationToken)
        {
            if (Debugger.IsAttached) // runs the tests in this process, because the debugger isn't attached to any other
            {
                options.SetParallelMode(ParallelMode.None);
                await base.RunTestCases(testCases, messageSink, options, cancellationToken);
                return;
            }
            if (options.MaxParallelThreads() is null or 0)
                options.SetMaxParallelThreads(Math.Min(Environment.ProcessorCount, MaxProcessesInMemory));
            using var testRunner = new TestRunner(options);
            await testRunner.Run(TestAssembly, testCases, messageSink, options, cancellationToken);
        }
    }

    private sealed class TestRunner(ITestFrameworkExecutionOptions options) : XunitTestAssemblyRunner, IDisposable
    {
        private readonly ConcurrentBag<TestProcess> _idleProcesses = [];

        protected override async ValueTask<RunSummary> RunTestCollection(
            XunitTestAssemblyRunnerContext context, IXunitTestCollection testCollection, IReadOnlyCollection<IXunitTestCase> testCases)
        {
            if (!_idleProcesses.TryTake(out var process)) process = new(options);
            var summary = await process.Run(testCases, context);
            if (process.IsAlive) _idleProcesses.Add(process);
            return summary;
        }

        public void Dispose()
        {
            foreach (var process in _idleProcesses) process.Dispose();
        }
    }
}
