using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using System.Threading;
using System.Threading.Tasks;
using Xunit.Sdk;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Hands the test classes out to as many programs as there are cores and as the memory holds, each its next one when it is done.
/// Whoever started the tests, from a command line or an editor, sees one run.
/// </summary>
public sealed class ManyPrograms : XunitTestFramework
{
    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) =>
        new Executor(new XunitTestAssembly(assembly, configFilePath: null));

    private sealed class Executor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        /// <summary>Each program takes up to a gigabyte of what all others on this machine leave free.</summary>
        private static int MostInMemory
        {
            get
            {
                GC.Collect(0); // only then is it known what they take
                var memory = GC.GetGCMemoryInfo();
                return Math.Max(1, (int)((memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) >> 30));
            }
        }

        public override async ValueTask RunTestCases(
            IReadOnlyCollection<IXunitTestCase> testCases, IMessageSink sink,
            ITestFrameworkExecutionOptions options, CancellationToken cancellation)
        {
            if (Debugger.IsAttached) // it follows this program alone
            {
                options.SetParallelMode(ParallelMode.None);
                await base.RunTestCases(testCases, sink, options, cancellation);
                return;
            }
            if (options.MaxParallelThreads() is null or 0)
                options.SetMaxParallelThreads(Math.Min(Environment.ProcessorCount, MostInMemory));
            using var runner = new Runner(options);
            await runner.Run(TestAssembly, testCases, sink, options, cancellation);
        }
    }

    private sealed class Runner(ITestFrameworkExecutionOptions options) : XunitTestAssemblyRunner, IDisposable
    {
        private readonly ConcurrentBag<TestProgram> _idle = [];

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
