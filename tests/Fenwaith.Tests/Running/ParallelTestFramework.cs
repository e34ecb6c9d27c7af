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
/// takes the next class when it has finished one. For the command line or editor, it is a single test run.
/// </summary>
public sealed class ParallelTestFramework : XunitTestFramework
{
    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) =>
        new Executor(new XunitTestAssembly(assembly, configFilePath: null));

    private sealed class Executor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        /// <summary>The number of processes that fit into free memory. Each needs up to one gigabyte.</summary>
        private static int MaxProcessesInMemory
        {
            get
            {
                GC.Collect(0); // memory figures are only available after a garbage collection
                var memory = GC.GetGCMemoryInfo();
                return Math.Max(1, (int)((memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) >> 30));
            }
        }

        public override async ValueTask RunTestCases(
            IReadOnlyCollection<IXunitTestCase> testCases, IMessageSink sink,
            ITestFrameworkExecutionOptions options, CancellationToken cancellation)
        {
            if (Debugger.IsAttached) // the debugger is only attached to this process
            {
                options.SetParallelMode(ParallelMode.None);
                await base.RunTestCases(testCases, sink, options, cancellation);
                return;
            }
            if (options.MaxParallelThreads() is null or 0)
                options.SetMaxParallelThreads(Math.Min(Environment.ProcessorCount, MaxProcessesInMemory));
            using var runner = new Runner(options);
            await runner.Run(TestAssembly, testCases, sink, options, cancellation);
        }
    }

    private sealed class Runner(ITestFrameworkExecutionOptions options) : XunitTestAssemblyRunner, IDisposable
    {
        private readonly ConcurrentBag<TestProcess> _idle = [];

        protected override async ValueTask<RunSummary> RunTestCollection(
            XunitTestAssemblyRunnerContext context, IXunitTestCollection collection, IReadOnlyCollection<IXunitTestCase> testCases)
        {
            if (!_idle.TryTake(out var program)) program = new(options);
            var summary = await program.Run(testCases, context);
            if (program.IsAlive) _idle.Add(program);
            return summary;
        }

        public void Dispose()
        {
            foreach (var program in _idle) program.Dispose();
        }
    }
}
