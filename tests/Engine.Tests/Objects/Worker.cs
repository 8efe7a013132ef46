using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Runs whatever routines a test writes for it.</summary>
internal sealed class Worker : Component;
