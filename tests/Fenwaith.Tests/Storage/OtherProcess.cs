using System.Diagnostics;
using System.Reflection;

namespace Fenwaith.Tests;

/// <summary>Runs a static method of the tests in a process of its own, so that a test can kill it in the middle of its work.</summary>
public sealed class OtherProcess : IDisposable
{
    private readonly Process _process;

    public OtherProcess(Action<string> what, string with)
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true };
        foreach (var argument in new[] { "exec", typeof(OtherProcess).Assembly.Location, what.Method.DeclaringType!.FullName!, what.Method.Name, with }) start.ArgumentList.Add(argument);
        _process = Process.Start(start)!;
    }

    /// <summary>Waits for the next line that it prints.</summary>
    public string? ReadLine() => _process.StandardOutput.ReadLine();

    /// <summary>Ends it without a warning.</summary>
    /// <returns>The whole lines that it had printed and nobody had read.</returns>
    public string[] Kill()
    {
        _process.Kill();
        var lines = _process.StandardOutput.ReadToEnd().Split('\n')[..^1];
        _process.WaitForExit();
        return lines;
    }

    public void Dispose()
    {
        if (!_process.HasExited) Kill();
        _process.Dispose();
    }

    private static void Main(string[] arguments) => typeof(OtherProcess).Assembly.GetType(arguments[0], throwOnError: true)!
        .GetMethod(arguments[1], BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!.CreateDelegate<Action<string>>()(arguments[2]);
}
