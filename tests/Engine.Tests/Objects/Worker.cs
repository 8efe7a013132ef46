using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Runs the routines of a test.</summary>
internal sealed class Worker : Component;
