using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;
using System.Threading.Tasks;
using Xunit.Runner.InProc.SystemConsole;

namespace Fenwaith.Tests;

/// <summary>Runs a static method of the tests in a process of its own, so that a test can kill it in the middle of its work.</summary>
public sealed class OtherProcess : IDisposable
{
    /// <summary>The tests' own program, so that they also run where .NET came with them.</summary>
    private static readonly string _program =
        Path.ChangeExtension(typeof(OtherProcess).Assembly.Location, OperatingSystem.IsWindows() ? "exe" : null);

    private const int MillisecondsToEnd = 5000;

    private readonly Process _process;

    /// <param name="display">Where its window opens; none: where those of this process do.</param>
    public OtherProcess(Action<string> what, string with, string? display = null)
    {
        var start = new ProcessStartInfo(_program) { RedirectStandardInput = true, RedirectStandardOutput = true };
        var type = what.Method.DeclaringType!.FullName!;
        foreach (var argument in new[] { type, what.Method.Name, with }) start.ArgumentList.Add(argument);
        start.Environment["DOTNET_EnableDiagnostics"] = "0"; // the files for that outlive whoever is killed
        if (display != null)
        {
            start.Environment["DISPLAY"] = display;
            start.Environment.Remove("WAYLAND_DISPLAY");
        }
        _process = Process.Start(start)!;
    }

    /// <summary>Waits for the next line that it prints.</summary>
    public string? ReadLine() => _process.StandardOutput.ReadLine();

    public ValueTask<string?> ReadLineAsync(CancellationToken cancellation) => _process.StandardOutput.ReadLineAsync(cancellation);

    public void WriteLine(string line) => _process.StandardInput.WriteLine(line);

    /// <summary>Ends it without a warning.</summary>
    /// <param name="andChildren">Also what it has started. To look for that takes half a second on a busy machine.</param>
    /// <returns>The whole lines that it had printed and nobody had read.</returns>
    public string[] Kill(bool andChildren = false)
    {
        _process.Kill(andChildren);
        var lines = _process.StandardOutput.ReadToEnd().Split('\n')[..^1];
        _process.WaitForExit();
        return lines;
    }

    /// <summary>Whoever waits for a line ends by himself, and leaves no files behind.</summary>
    public void Dispose()
    {
        if (!_process.HasExited) _process.StandardInput.Close();
        if (!_process.WaitForExit(MillisecondsToEnd)) Kill(andChildren: true);
        _process.Dispose();
    }

    /// <summary>Also the tests' own entry point: other arguments than a method's are a test runner's.</summary>
    private static int Main(string[] arguments)
    {
        if (arguments.Length != 3 || typeof(OtherProcess).Assembly.GetType(arguments[0]) is not { } type)
            return ConsoleRunner.Run(arguments).GetAwaiter().GetResult();
        var method = type.GetMethod(arguments[1], BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!;
        method.CreateDelegate<Action<string>>()(arguments[2]);
        return 0;
    }
}
