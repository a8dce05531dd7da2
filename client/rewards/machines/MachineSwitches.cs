using Avalonia.Controls;

namespace Quillmoor.Rewards.Machines;

/// <summary>The chips that are left for a machine, the raised stake and auto-play. Its content is such a chip.</summary>
public sealed class MachineSwitches : ContentControl;
