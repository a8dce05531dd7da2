using Avalonia.Metadata;

// "ui:" in a look means all rooms of ui
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Buttons")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Effects")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Inputs")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Lists")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Messages")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Panels")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Pictures")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Screen")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Texts")]
[assembly: XmlnsDefinition("quillmoor/ui", "Quillmoor.Ui.Windows")]
